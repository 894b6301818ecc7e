/** Where the mouse was pressed last: in the media pool, near the timeline, or elsewhere. */
export type Zeigerbereich = 'lib' | 'tl' | 'anders';

let zuletzt: Zeigerbereich = 'anders';

export const zeigerBereich = (): Zeigerbereich => zuletzt;

/** Notes every press before any panel handles it; the panels carry their area in `data-zeigerbereich`. */
export function zeigerBereichMerken(): () => void {
  const merken = ({ target }: PointerEvent) => {
    const bereich = target instanceof Element ? target.closest<HTMLElement>('[data-zeigerbereich]') : null;
    zuletzt = (bereich?.dataset.zeigerbereich as Zeigerbereich | undefined) ?? 'anders';
  };
  window.addEventListener('pointerdown', merken, true);
  return () => window.removeEventListener('pointerdown', merken, true);
}
