import { KF_FELDER } from '../../lib/keyframes/liste.ts';
import { clipDauer } from '../../lib/zeitachse/dauer.ts';
import type { EditorStore } from '../store/store.ts';

const RAND = 0.001;

/** Sets a keyframe at the playhead on every property of the selected clip that already moves. */
export function keyframesAmKopf({ project, selectedClipIds, playhead, kfSetzen, setStatus }: EditorStore) {
  const clip = project.clips.find(({ id }) => id === selectedClipIds[0]);
  if (!clip) return setStatus('Erst einen Clip auswählen.');
  const felder = KF_FELDER.filter(({ feld }) => clip.kf?.[feld]?.length);
  if (!felder.length)
    return setStatus('Noch keine Keyframes: im Inspector auf die Stoppuhr neben einem Regler klicken.');
  const zeit = playhead - clip.start;
  if (zeit < -RAND || zeit > clipDauer(clip) + RAND)
    return setStatus('Der Abspielkopf steht nicht über diesem Clip.');
  for (const { feld } of felder) kfSetzen(clip.id, feld);
  setStatus(`Keyframe gesetzt (${felder.map(({ name }) => name).join(', ')}).`);
}
