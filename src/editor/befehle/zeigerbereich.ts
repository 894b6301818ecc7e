/** Where the mouse was pressed last, or has dropped something since: in the media pool, near the timeline, or elsewhere. */
export type Zeigerbereich = 'lib' | 'tl' | 'anders';

let zuletzt: Zeigerbereich = 'anders';

export const zeigerBereich = (): Zeigerbereich => zuletzt;

/** Notes every press and drop before any panel handles it; the panels carry their area in `data-zeigerbereich`. */
export function zeigerBereichMerken(): () => void {
  const merken = ({ target }: Event) => {
    const bereich = target instanceof Element ? target.closest<HTMLElement>('[data-zeigerbereich]') : null;
    zuletzt = (bereich?.dataset.zeigerbereich as Zeigerbereich | undefined) ?? 'anders';
  };
  for (const name of ['pointerdown', 'drop']) window.addEventListener(name, merken, true);
  return () => {
    for (const name of ['pointerdown', 'drop']) window.removeEventListener(name, merken, true);
  };
}
