import type { GradeWerte } from '../projekt/farbtypen.ts';
import {
  type Farbscheibe,
  gradeVoll,
  type HdrWerte,
  hdrVoll,
  type Kurvenpunkt,
  MISCHER_NEUTRAL,
  sliceVoll,
  type VolleGradeWerte,
} from './gradewerte.ts';
import { HSL_ARTEN } from './tabellen.ts';
import { istUnscharf, UNSCHAERFE_AB } from './unschaerfe.ts';

/** Which settings of a correction step change anything. What doesn't is never computed. */

/** Deviation from a factor or a mixer value that nobody can see. */
const UNSICHTBAR = 0.0001;

const ruht = (satz: object) => Object.values(satz).every((wert) => wert === 0);

/** Whether no zone of brightness is changed. */
export const hdrLeer = (hdr: HdrWerte | null | undefined): boolean => hdrVoll(hdr).zonen.every(ruht);

/** Whether no hue is changed. */
export const sliceLeer = (slice: readonly Farbscheibe[] | null | undefined): boolean =>
  sliceVoll(slice).every(ruht);

/** Whether a curve over hue, brightness or saturation changes nothing. */
export const hslNeutral = (punkte: readonly Kurvenpunkt[] | null | undefined): boolean =>
  (punkte ?? []).every(([, y]) => Math.abs(y - 0.5) < 0.001);

/** Whether a brightness curve is the straight line from black to white. */
export function kurveNeutral(punkte: readonly Kurvenpunkt[] | null | undefined): boolean {
  if (!punkte?.length) return true;
  return punkte.length === 2 && punkte.flat().join() === '0,0,1,1';
}

/** Whether the RGB mixer does anything. */
export const mischerWirkt = ({ mischer, mono }: Pick<VolleGradeWerte, 'mischer' | 'mono'>): boolean =>
  mono || mischer.some((wert, i) => Math.abs(wert - MISCHER_NEUTRAL[i]!) > UNSICHTBAR);

/** Whether a factor whose neutral value is 1 does anything. */
export const faktorWirkt = (faktor: number): boolean => Math.abs(faktor - 1) > UNSICHTBAR;

/** Whether a correction step changes the picture. A window or a selection alone doesn't. */
export function knotenAktiv(werte: GradeWerte | null | undefined): boolean {
  if (!werte || werte.aus) return false;
  const voll = gradeVoll(werte);
  // Added to or multiplied by the result beside it, even an unchanged picture changes something.
  if (voll.parallel && voll.mischArt !== 'misch' && voll.mischAnteil > 0.001) return true;
  const { kontrast, drehpunkt: _, ...primaer } = voll.primaer;
  return !(
    [voll.lift, voll.gamma, voll.gain, voll.offset, voll.softclip, primaer].every(ruht) &&
    Object.values(voll.kurven).every(kurveNeutral) &&
    (!voll.look || voll.lookStaerke <= 0) &&
    !faktorWirkt(voll.sat) &&
    !faktorWirkt(kontrast) &&
    !mischerWirkt(voll) &&
    HSL_ARTEN.every(({ id }) => hslNeutral(voll.hsl[id])) &&
    hdrLeer(voll.hdr) &&
    sliceLeer(voll.slice) &&
    voll.weich === 0 &&
    voll.schaerfe === 0 &&
    voll.md === 0
  );
}

/** Whether a correction step, or any of several, changes the picture. */
export function gradeAktiv(grade: GradeWerte | readonly GradeWerte[] | null | undefined): boolean {
  return Array.isArray(grade) ? grade.some(knotenAktiv) : knotenAktiv(grade as GradeWerte | null | undefined);
}

/** Whether a step depends on more than a pixel's own colour: it has a window, or it blurs or sharpens. */
export function knotenRaeumlich(werte: GradeWerte | null | undefined): boolean {
  if (!werte || werte.aus) return false;
  const voll = gradeVoll(werte);
  return voll.fenster?.an === true || istUnscharf(voll);
}

/** Whether a step covers something: what lies in its window is blurred. */
export function knotenDeckt(werte: GradeWerte | null | undefined): boolean {
  const { aus, fenster, weich } = gradeVoll(werte);
  return !aus && fenster?.an === true && weich > UNSCHAERFE_AB;
}
