import { editorStore } from '../store/store.ts';

/** Where something was chosen last: a file in the media pool or the source monitor, or something of the film. */
export type Zeigerbereich = 'lib' | 'tl';

/** A press, a drop, or the way there by keys. */
const EREIGNISSE = ['pointerdown', 'focusin', 'drop'];

let zuletzt: Zeigerbereich = 'tl';

export const zeigerBereich = (): Zeigerbereich => zuletzt;

/**
 * Notes where the user is at work, by hand, by keys or because a command has selected it. Files and panels carry their area in
 * `data-zeigerbereich`; elsewhere nothing changes.
 */
export function zeigerBereichMerken(): () => void {
  const merken = ({ target }: Event) => {
    const bereich = target instanceof Element ? target.closest<HTMLElement>('[data-zeigerbereich]') : null;
    if (bereich) zuletzt = bereich.dataset.zeigerbereich as Zeigerbereich;
  };
  for (const name of EREIGNISSE) window.addEventListener(name, merken, true);
  const nichtMehr = editorStore.subscribe((neu, alt) => {
    if (neu.sourceAssetId && neu.sourceAssetId !== alt.sourceAssetId) zuletzt = 'lib';
    else if (
      neu.selectedClipIds !== alt.selectedClipIds ||
      neu.selectedTransitionId !== alt.selectedTransitionId ||
      neu.bereich !== alt.bereich
    )
      zuletzt = 'tl';
  });
  return () => {
    for (const name of EREIGNISSE) window.removeEventListener(name, merken, true);
    nichtMehr();
  };
}
