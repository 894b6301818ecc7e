import { clipMitId } from '../../lib/clip/finden.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { editorStore } from '../store/store.ts';

/** Hangs a file on the end of the timeline. That may be out of sight: it is selected, shown and named. */
export function hintenAnhaengen({ id, name }: Medium): void {
  const { appendToTimeline, select, setStatus } = editorStore.getState();
  const clipId = appendToTimeline(id);
  if (!clipId) {
    setStatus('Diese Datei lässt sich nicht einfügen.');
    return;
  }
  select([clipId]);
  window.__velmoClipZeigen?.(clipId);
  const { clips, tracks } = editorStore.getState().project;
  const clip = clipMitId(clips, clipId)!;
  const spur = tracks.find((eine) => eine.id === clip.trackId)!;
  // The first sound of a track begins with the film, however long that is.
  const darunter = spur.kind === 'audio' && clip.start === 0 && clips.length > 1;
  setStatus(
    darunter
      ? `„${name}" liegt jetzt unter dem Film, auf der Spur ${spurKuerzel(spur)}.`
      : `„${name}" hängt jetzt hinten an der Timeline.`,
  );
}
