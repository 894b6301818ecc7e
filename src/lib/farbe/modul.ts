import { farbAbgleich, statistik } from './abgleich.ts';
import { gradeAktiv, hdrLeer, hslNeutral, sliceLeer } from './aktiv.ts';
import { wuerfelText, wuerfelTextAus } from './cubetext.ts';
import { hatFarbKf, ketteBei, kfBei, kfSetzen, kfWeg, standBei } from './farbkeyframes.ts';
import { KF_MAX_SPRUNG, kfVerdichten } from './farbverlauf.ts';
import { LOOKS } from './filmlooks.ts';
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
import {
  gradeFunktion,
  gradeKette,
  parallelMischen,
  parallelMoeglich,
  parallelNormalisieren,
  staerkeAnwenden,
} from './kette.ts';
import { baueKreisKurve, baueKurve } from './kurve.ts';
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
  kfBei,
  kfSetzen,
  kfVerdichten,
  kfWeg,
  mischeWert,
  standBei,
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
