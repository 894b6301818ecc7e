import { clipEnde } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import type { Achsenblick } from './blick.ts';

/** Fits the whole timeline into view. */
export function allesEinpassen(blick: Achsenblick): void {
  blick.bereichEinpassen(0, Math.max(0.5, editorStore.getState().duration()));
}

/** Fits the selected clips into view. */
export function auswahlEinpassen(blick: Achsenblick): void {
  const { project, selectedClipIds, setStatus } = editorStore.getState();
  const clips = project.clips.filter(({ id }) => selectedClipIds.includes(id));
  if (!clips.length) {
    setStatus('Nichts ausgewählt — „Auswahl einpassen" braucht mindestens einen Clip.');
    return;
  }
  blick.bereichEinpassen(Math.min(...clips.map(({ start }) => start)), Math.max(...clips.map(clipEnde)));
}
