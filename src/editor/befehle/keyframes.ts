/*
 * Adds keyframes at the playhead to one clip in a single patch. The checks come first: a clip, a
 * property with keyframes, a playhead over the clip. Each one that fails sets a status message and
 * leaves the project as it is.
 */
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { kopfImClip, werteFesthalten } from '../../lib/keyframes/amkopf.ts';
import { hatKf, KF_FELDER } from '../../lib/keyframes/liste.ts';
import type { EditorStore } from '../store/store.ts';

/** Sets a keyframe at the playhead on every property of the selected clip that already moves. */
export function keyframesAmKopf({ project, selectedClipIds, playhead, patchClips, setStatus }: EditorStore) {
  // Only the first selected id counts, however many clips are selected.
  const gewaehlter = clipMitId(project.clips, selectedClipIds[0] ?? '');
  if (!gewaehlter) return setStatus('Erst einen Clip auswählen.');
  const clip = eingefasst(gewaehlter);
  const bewegte = KF_FELDER.filter(({ feld }) => hatKf(clip, feld));
  if (!bewegte.length)
    return setStatus('Noch keine Keyframes: im Inspektor auf die Raute neben einem Regler klicken.');
  const { zeit, getroffen } = kopfImClip(clip, playhead);
  if (!getroffen) return setStatus('Der Abspielkopf steht nicht über diesem Clip.');
  const felder = bewegte.map(({ feld }) => feld);
  // One patch carries all properties, so one undo takes them all back.
  patchClips([{ id: clip.id, patch: { kf: werteFesthalten(clip, felder, zeit) } }]);
  setStatus(`Keyframe gesetzt (${bewegte.map(({ name }) => name).join(', ')}).`);
}
