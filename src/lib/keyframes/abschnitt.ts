import { begrenzt } from '../begrenzt.ts';
import type { Keyframe, Keyframegriff } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Coordinate of a handle that was never set: the segment then runs straight. */
export const DRITTEL = 1 / 3;

/** Control points of a segment, in shares of its duration and of its change in value. */
export type Steuerpunkte = [x1: number, y1: number, x2: number, y2: number];

const GERADE: Readonly<Steuerpunkte> = [DRITTEL, DRITTEL, 1 - DRITTEL, 1 - DRITTEL];
const OHNE_ANFASSER: Readonly<Keyframegriff> = [DRITTEL, DRITTEL];

const istGerade = (kurve: Readonly<Steuerpunkte>) =>
  kurve.every((wert, i) => Math.abs(wert - GERADE[i]!) < 1e-9);

/** Beyond that a handle leads nowhere. */
const GROESSTER_ANFASSER = 1e4;

const anteil = (wert: number) => begrenzt(wert, 0, 1);

/** Control points of the segment from one keyframe to the next. */
export function abschnittKurve(a: Keyframe, b: Keyframe): Steuerpunkte {
  const [x1, y1] = a.raus ?? OHNE_ANFASSER;
  const [x2, y2] = b.rein ?? OHNE_ANFASSER;
  return [anteil(x1), y1, 1 - anteil(x2), 1 - y2];
}

/** Whether a segment needs no curve: it holds its value or joins its ends with a straight line. */
export function abschnittGerade(a: Keyframe, b: Keyframe): boolean {
  return a.halt === true || istGerade(abschnittKurve(a, b));
}

/** Whether any segment of a list is curved. */
export function hatKurven(liste: readonly Keyframe[]): boolean {
  return liste.some((b, i) => i > 0 && !abschnittGerade(liste[i - 1]!, b));
}

/** The curve's parameter at which it has reached a share `x` of the duration. */
function parameterBei(x1: number, x2: number, x: number): number {
  const cx = 3 * x1;
  const bx = 3 * (x2 - x1) - cx;
  const ax = 1 - cx - bx;
  const fehler = (s: number) => ((ax * s + bx) * s + cx) * s - x;

  let s = x;
  for (let i = 0; i < 8; i++) {
    const abstand = fehler(s);
    if (Math.abs(abstand) < 1e-7) return s;
    const steigung = (3 * ax * s + 2 * bx) * s + cx;
    if (Math.abs(steigung) < 1e-7) break;
    s -= abstand / steigung;
  }

  // Newton's steps fail where the curve runs almost upright; halving always arrives.
  let unten = 0;
  let oben = 1;
  s = x;
  for (let i = 0; i < 40; i++) {
    const abstand = fehler(s);
    if (Math.abs(abstand) < 1e-7) break;
    if (abstand > 0) oben = s;
    else unten = s;
    s = (unten + oben) / 2;
  }
  return s;
}

/** Share of the change in value after a share `x` of the duration, along the curve of CSS `cubic-bezier`. */
export function bezier(x1: number, y1: number, x2: number, y2: number, x: number): number {
  if (x <= 0) return 0;
  if (x >= 1) return 1;
  if (istGerade([x1, y1, x2, y2])) return x;
  const s = parameterBei(x1, x2, x);
  return ((1 + 3 * y1 - 3 * y2) * s + 3 * y2 - 6 * y1) * s * s + 3 * y1 * s;
}

/**
 * The segment from `a` to `b` with a keyframe on its way, so that it goes on running as it did: both ends with their new
 * handles, and that keyframe between them.
 */
export function abschnittTeilen(a: Keyframe, b: Keyframe, neu: Keyframe): Keyframe[] {
  if (a.halt) return [a, { ...neu, halt: true }, b];
  const [x1, y1, x2, y2] = abschnittKurve(a, b);
  const s = parameterBei(x1, x2, (neu.t - a.t) / (b.t - a.t));
  const mitte = (p: number, q: number) => p + (q - p) * s;
  /** The handles of both halves, each as a share of its own half. */
  const haelften = (p1: number, p2: number) => {
    const [vorn, oben, hinten] = [mitte(0, p1), mitte(p1, p2), mitte(p2, 1)];
    const [links, rechts] = [mitte(vorn, oben), mitte(oben, hinten)];
    const punkt = mitte(links, rechts);
    const rest = 1 - punkt;
    return [vorn / punkt, 1 - links / punkt, (rechts - punkt) / rest, (1 - hinten) / rest] as const;
  };
  const [zeit, wert] = [haelften(x1, x2), haelften(y1, y2)];
  // Where the curve passes one of its ends' values, a half has no change that a handle could be a share of.
  if (istGerade([x1, y1, x2, y2]) || !wert.every((einer) => Math.abs(einer) < GROESSTER_ANFASSER))
    return [a, neu, b];
  const griff = (i: number): Keyframegriff => [zeit[i]!, wert[i]!];
  return [
    { ...a, raus: griff(0) },
    { ...neu, rein: griff(1), raus: griff(2) },
    { ...b, rein: griff(3) },
  ];
}

/** Value of the segment from `a` to `b` at a time; before and after it the value of its nearer end. */
export function abschnittWert(a: Keyframe, b: Keyframe, zeit: Sekunden<'clip'>): number {
  const spanne = b.t - a.t;
  if (spanne <= 1e-6) return b.v;
  const u = (zeit - a.t) / spanne;
  if (u >= 1) return b.v;
  if (u <= 0 || a.halt) return a.v;
  return a.v + (b.v - a.v) * bezier(...abschnittKurve(a, b), u);
}
