import { begrenzt } from '../../lib/begrenzt.ts';
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { hatFarbKf, standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../lib/farbe/farbziel.ts';
import type { VolleGradeWerte } from '../../lib/farbe/gradewerte.ts';
import { type Farbfelder, schrittMit, schrittSetzen } from '../../lib/farbe/schritte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { clipzeitNachTempo } from '../../lib/tempo/zeiten.ts';
import type { Cliplauf } from '../lauf/cliplauf.ts';
import { editorStore } from '../store/store.ts';
import { anhalten } from '../wiedergabe/spieler.ts';

/**
 * The one way by which the colour tools change a clip: `aendern` gets it as it stands now, with the clip time of the
 * playhead, and gives the fields to write. A clip that is gone stays gone.
 */
export function farbeSchreiben(
  clipId: string,
  aendern: (clip: Clip, zeit: Sekunden<'clip'>) => Farbfelder,
): boolean {
  const { project, playhead, patchClip } = editorStore.getState();
  const gemeinter = clipMitId(project.clips, clipId);
  if (!gemeinter) return false;
  const clip = eingefasst(gemeinter);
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
export interface Schrittziel {
  /** The clip as it was then. */
  clip: Clip;
  /** Null for the first step, which has no name. */
  knotenId: string | null;
  /** Clip time at which it was asked for. */
  zeit: Sekunden<'clip'>;
}

/** Notes for which step something is computed that will take long. */
export function schrittziel(clip: Clip, nummer = 0): Schrittziel {
  const zeit = clipZeit(clip, editorStore.getState().playhead);
  return { clip, knotenId: standBei(clip, zeit).gradeKnoten[nummer - 1]?.id ?? null, zeit };
}

/** Writes the result of a run into the grade of its clip and of the pieces that this is by now. False when it was refused. */
export const ergebnisSchreiben = (
  lauf: Cliplauf,
  { clip, zeit }: Schrittziel,
  aendern: (clip: Clip, zeit: Sekunden<'clip'>) => Farbfelder | null,
): boolean =>
  lauf.anpassen(
    (jetzt) => aendern(jetzt, begrenzt(clipzeitNachTempo(clip, jetzt)(zeit), 0, clipDauer(jetzt))),
    'Der Knoten, für den gerechnet wurde, ist nicht mehr da.',
  ).ok;

/** Sets only what a run has found out in the values of its step. False when it was refused. */
export const ergebnisSetzen = (
  lauf: Cliplauf,
  ziel: Schrittziel,
  felder: Partial<VolleGradeWerte>,
): boolean =>
  ergebnisSchreiben(lauf, ziel, (clip, zeit) => {
    const nummer = schrittMit(standBei(clip, zeit), ziel.knotenId);
    return nummer === undefined ? null : schrittSetzen(clip, zeit, nummer, felder);
  });
