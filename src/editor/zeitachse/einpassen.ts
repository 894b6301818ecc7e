import { clipMitId } from '../../lib/clip/finden.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import type { Achse } from './achse.ts';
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

/** Brings a clip into sight that was just added; its lane may still be on its way. */
export function clipZeigen(achse: Achse, clipId: string): void {
  requestAnimationFrame(() => {
    const clip = clipMitId(editorStore.getState().project.clips, clipId);
    const bahn = achse.bahnen.find(({ spur }) => spur.id === clip?.trackId);
    if (clip && bahn) achse.blick.zeigen(clip.start, bahn);
  });
}
