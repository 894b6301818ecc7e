/*
 * Bundles functions and constants from the colour code into three stateless objects, one for
 * keyframes, one for colour spaces and log curves, one for grading. Nearly all entries are handed
 * on unchanged, a few under shorter names, such as farbKfBei as kfBei, so renaming a property here
 * breaks its callers even if the function behind it stays the same. Only kfKette, wuerfelBei and
 * farbKfRaeumlich have code of their own. All three expand a keyframe into its chain of steps with
 * gradeKette, which is then returned, built into a cube or searched.
 */
import { bitsAusPixelformat, quellFarbeAus } from '../medien/quellfarbe.ts';
import type { Farbkeyframe } from '../projekt/farbtypen.ts';
import { PROJEKT_FARBE_STANDARD } from '../projekt/standard.ts';
import type { Clip } from '../projekt/typen.ts';
import { farbAbgleich, statistik } from './abgleich.ts';
import { gradeAktiv, hdrLeer, hslNeutral, knotenRaeumlich, sliceLeer } from './aktiv.ts';
import { wuerfelText, wuerfelTextAus } from './cubetext.ts';
import { eingangsWuerfel, istHdr, istLog } from './eingang.ts';
import { farbKfBei, farbKfSetzen, farbKfWeg, hatFarbKf, ketteBei, standBei } from './farbkeyframes.ts';
import { KF_MAX_SPRUNG, kfVerdichten, mischeWuerfel, mischungBei } from './farbverlauf.ts';
import { LOOKS } from './filmlooks.ts';
import {
  GAMUTS,
  gamutDef,
  gamutMatrix,
  gamutWirkt,
  gamutZuKurve,
  invertiere,
  malMal,
  rgbZuXyz,
} from './gamuts.ts';
import {
  gradeVoll,
  hdrVoll,
  MISCHER_NEUTRAL,
  PRIMAER_NEUTRAL,
  QUALIFIER_NEUTRAL,
  RAD_NULL,
  SLICE_NULL,
  sliceVoll,
} from './gradewerte.ts';
import { annahmeText, ausgabeText, vorschauWeicht } from './hinweise.ts';
import {
  gradeFunktion,
  gradeKette,
  parallelMischen,
  parallelMoeglich,
  parallelNormalisieren,
  staerkeAnwenden,
} from './kette.ts';
import { baueKreisKurve, baueKurve } from './kurve.ts';
import { LOG_PROFILE, LOG_STUETZEN, logFunktion, logPunkte, oetf709 } from './logkurven.ts';
import { mischeWert } from './mischen.ts';
import { qualifierMaske } from './qualifier.ts';
import { kanaeleZuPuck, puckZuKanaelen, radFarbe } from './rad.ts';
import {
  GRADE_NEUTRAL,
  HDR_NEUTRAL,
  HDR_ZONEN,
  HSL_ARTEN,
  MISCH_ARTEN,
  RAD_REICHWEITE,
  SLICE_NEUTRAL,
  SLICE_VEKTOREN,
} from './tabellen.ts';
import { baueWuerfel, WUERFEL_N, wuerfelAufBild, wuerfelFuer } from './wuerfel.ts';

/** Colour keyframes, as scripts in the editor window reach them. */
export const farbKfModul = {
  KF_MAX_SPRUNG,
  hatFarbKf,
  ketteBei,
  kfBei: farbKfBei,
  kfSetzen: farbKfSetzen,
  kfVerdichten,
  kfWeg: farbKfWeg,
  mischeWert,
  standBei,
  // Takes one argument on purpose: used as a callback of map, it keeps the index and the list from
  // reaching gradeKette.
  kfKette: (kf: Farbkeyframe) => gradeKette(kf),
  // A clip without farbKf is treated like one with an empty list.
  wuerfelBei({ farbKf = [] }: Pick<Clip, 'farbKf'>, zeit: number) {
    const mischung = mischungBei(farbKf, zeit);
    // Callers must expect null, which means that there is no mixture at this time, not a cube that
    // changes nothing.
    if (!mischung) return null;
    // The order of the pair matters, since the share counts from a towards b. Each keyframe gets a
    // cube of its own first, so it is finished colours that are mixed, not settings.
    const [a, b] = [mischung.a, mischung.b].map((kf) => wuerfelFuer(gradeKette(kf)));
    // Both cubes exist because the pair above has exactly two entries, which the type of map's
    // result doesn't say.
    return mischeWuerfel(a!, b!, mischung.anteil);
  },
  // Looks at the whole clip, not at one time: a single spatial step in one keyframe is enough, and
  // without keyframes the answer is false.
  farbKfRaeumlich: ({ farbKf = [] }: Pick<Clip, 'farbKf'>) =>
    farbKf.some((kf) => gradeKette(kf).some(knotenRaeumlich)),
};

/** Colour spaces, log curves and what is known of a file's colours, as scripts in the editor window reach them. */
export const farbraumModul = {
  GAMUTS,
  gamutDef,
  gamutMatrix,
  gamutWirkt,
  gamutZuKurve,
  invertiere,
  malMal,
  rgbZuXyz,
  LOG_PROFILE,
  LOG_STUETZEN,
  logFunktion,
  logPunkte,
  oetf709,
  eingangsWuerfel,
  istHdr,
  istLog,
  annahmeText,
  ausgabeText,
  vorschauWeicht,
  PROJEKT_FARBE_STANDARD,
  bitsAusPixelformat,
  quellFarbeAus,
};

/** The grading engine, as scripts in the editor window reach it. */
export const gradingModul = {
  GRADE_NEUTRAL,
  HDR_NEUTRAL,
  HDR_ZONEN,
  HSL_ARTEN,
  LOOKS,
  MISCHER_NEUTRAL,
  MISCH_ARTEN,
  PRIMAER_NEUTRAL,
  QUALIFIER_NEUTRAL,
  RAD_NULL,
  RAD_REICHWEITE,
  SLICE_NEUTRAL,
  SLICE_NULL,
  SLICE_VEKTOREN,
  WUERFEL_N,
  baueKreisKurve,
  baueKurve,
  baueWuerfel,
  farbAbgleich,
  gradeAktiv,
  gradeFunktion,
  gradeKette,
  gradeVoll,
  hdrLeer,
  hdrVoll,
  hslNeutral,
  kanaeleZuPuck,
  parallelMischen,
  parallelMoeglich,
  parallelNormalisieren,
  puckZuKanaelen,
  qualifierMaske,
  radFarbe,
  sliceLeer,
  sliceVoll,
  staerkeAnwenden,
  statistik,
  wuerfelAufBild,
  wuerfelFuer,
  wuerfelText,
  wuerfelTextAus,
};
