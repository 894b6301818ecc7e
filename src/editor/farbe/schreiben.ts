import { begrenzt } from '../../lib/begrenzt.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { hatFarbKf, standBei } from '../../lib/farbe/farbkeyframes.ts';
import { gradeVoll, type VolleGradeWerte } from '../../lib/farbe/gradewerte.ts';
import { type Farbfelder, schrittSetzen, schrittwerte } from '../../lib/farbe/schritte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import type { Befehlslauf } from '../store/verlauf.ts';
import { anhalten } from '../wiedergabe/spieler.ts';

/** Clip time of the playhead; beside the clip it is that of the nearer end. */
export const clipZeit = (clip: Clip, playhead: number): number =>
  begrenzt(playhead - clip.start, 0, clipDauer(clip));

/**
 * The one way by which the colour tools change a clip: `aendern` gets it as it stands now, with the clip time of the
 * playhead, and gives the fields to write. A clip that is gone stays gone.
 */
export function farbeSchreiben(clipId: string, aendern: (clip: Clip, zeit: number) => Farbfelder): boolean {
  const { project, playhead, patchClip } = editorStore.getState();
  const clip = clipMitId(project.clips, clipId);
  if (!clip) return false;
  // A film that plays on would leave a keyframe for each of its frames.
  if (hatFarbKf(clip)) anhalten();
  patchClip(clipId, aendern(clip, clipZeit(clip, playhead)));
  return true;
}

/** Sets values of one of a clip's correction steps; 0 is the first. */
export function knotenSetzen(clipId: string, nummer: number, felder: Partial<VolleGradeWerte>): void {
  farbeSchreiben(clipId, (clip, zeit) => schrittSetzen(clip, zeit, nummer, felder));
}

/** Where the result of something that takes long belongs: to a step of a clip, wherever that stands by then. */
export interface Spaeteres {
  lauf: Befehlslauf;
  clipId: string;
  /** Null for the first step, which has no name. */
  knotenId: string | null;
  /** Clip time at which it was asked for. */
  zeit: number;
}

/** Notes for whom something is computed that will take long. */
export function spaeterBeginnen(clip: Clip, nummer = 0): Spaeteres {
  const { befehlBeginnen, playhead } = editorStore.getState();
  const zeit = clipZeit(clip, playhead);
  const knotenId = standBei(clip, zeit).gradeKnoten[nummer - 1]?.id ?? null;
  return { lauf: befehlBeginnen(), clipId: clip.id, knotenId, zeit };
}

/** Writes a result that has arrived late. False when its clip or project is gone. */
export function spaeterSchreiben(
  { lauf, clipId, zeit }: Spaeteres,
  aendern: (clip: Clip, zeit: number) => Farbfelder,
): boolean {
  const { project, farbeAendern, nachreichen } = editorStore.getState();
  return (
    clipMitId(project.clips, clipId) !== undefined &&
    nachreichen(lauf, () => farbeAendern(clipId, (clip) => aendern(clip, zeit)))
  );
}

/** Sets only what a late result has found out in the values of its step; nothing when that is gone. */
export function spaeterSetzen(
  ziel: Spaeteres,
  felder: (werte: VolleGradeWerte) => Partial<VolleGradeWerte>,
): boolean {
  return spaeterSchreiben(ziel, (clip, zeit) => {
    const stand = standBei(clip, zeit);
    const nummer = stand.gradeKnoten.findIndex(({ id }) => id === ziel.knotenId) + 1;
    if (!nummer && ziel.knotenId) return {};
    return schrittSetzen(clip, zeit, nummer, felder(gradeVoll(schrittwerte(stand, nummer))));
  });
}
