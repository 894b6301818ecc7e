import { useEffect } from 'react';
import { editorStore } from '../store/store.ts';

let gemeint: (() => void) | null = null;

/**
 * Lets Delete take what a panel shows as chosen in a clip, such as the points of a curve, wherever the user has pressed
 * since. Who chooses a clip, even the same one, or a transition means that: then `aufheben` takes the choice back.
 */
export function useTeilauswahl(loeschen: (() => void) | null, aufheben: () => void): void {
  useEffect(() => {
    if (!loeschen) return;
    gemeint = loeschen;
    const nichtMehr = editorStore.subscribe((neu, alt) => {
      const anderes =
        neu.selectedClipIds !== alt.selectedClipIds || neu.selectedTransitionId !== alt.selectedTransitionId;
      // An undo only drops clips that are gone.
      if (anderes && neu.project === alt.project) aufheben();
    });
    return () => {
      if (gemeint === loeschen) gemeint = null;
      nichtMehr();
    };
  });
}

/** Deletes what is chosen in a clip. False when nothing is. */
export function teilauswahlLoeschen(): boolean {
  const loeschen = gemeint;
  loeschen?.();
  return loeschen !== null;
}
