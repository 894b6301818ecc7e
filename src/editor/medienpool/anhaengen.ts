import type { Medium } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';

/** Hangs a file on the end of the timeline. That is often out of sight, so the new clip is selected and named. */
export function hintenAnhaengen({ id, name }: Medium): void {
  const { appendToTimeline, select, setStatus } = editorStore.getState();
  setStatus(`„${name}" hängt jetzt hinten an der Timeline.`);
  const clipId = appendToTimeline(id);
  if (clipId) select([clipId]);
  else setStatus('Diese Datei lässt sich nicht einfügen.');
}
