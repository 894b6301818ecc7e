import { editorStore } from '../store/store.ts';
import type { Achsenblick } from './blick.ts';

/** Keeps the playhead in view when keys or a playing film move it; gives the way to stop that. */
export function abspielkopfFolgen(blick: Achsenblick): () => void {
  return editorStore.subscribe((stand, vorher) => {
    if (stand.playhead === vorher.playhead) return;
    // Another timeline or work area comes with a view of its own.
    const gleich =
      stand.bereich === vorher.bereich &&
      stand.projektMarke === vorher.projektMarke &&
      stand.project.aktiveSequenz === vorher.project.aktiveSequenz;
    if (gleich) blick.folgen(vorher.playhead, stand.playhead, !stand.playing);
  });
}
