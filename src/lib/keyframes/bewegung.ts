import type { Keyframe, Keyframegriff } from '../projekt/typen.ts';
import { DRITTEL } from './abschnitt.ts';

/** Handles for the two ends of a segment. */
export interface Anfasserpaar {
  raus: Keyframegriff;
  rein: Keyframegriff;
}

/** Starts and lands softly. */
export const WEICH_ANFASSER: Readonly<Anfasserpaar> = { raus: [0.42, 0], rein: [0.42, 0] };
/** Shoots past its target once. */
export const UEBERSCHWING_ANFASSER: Readonly<Anfasserpaar> = { raus: [0.34, 0], rein: [0.36, -0.56] };
/** Leaves a point in a straight line. */
export const GERADE_RAUS: Readonly<Pick<Anfasserpaar, 'raus'>> = { raus: [DRITTEL, DRITTEL] };

type Zeitspanne = readonly [von: number, bis: number];

/** An eased way from one value to another. */
export function kfAnstieg(
  tA: number,
  a: number,
  tB: number,
  b: number,
  anfasser: Readonly<Anfasserpaar> = WEICH_ANFASSER,
): Keyframe[] {
  return [
    { t: tA, v: a, raus: anfasser.raus },
    { t: tB, v: b, rein: anfasser.rein },
  ];
}

/** An eased way to a value that then stays until a later time. */
export function kfEinHalten(
  tA: number,
  a: number,
  tB: number,
  b: number,
  tC: number,
  anfasser: Readonly<Anfasserpaar> = WEICH_ANFASSER,
): Keyframe[] {
  return [...kfAnstieg(tA, a, tB, b, anfasser), { t: tC, v: b }];
}

/** Moves in, stays and moves out; each span begins where the one before it ends. */
export function kfEinHaltAus(
  ein: Zeitspanne,
  halt: Zeitspanne,
  aus: Zeitspanne,
  [vorher, da, nachher]: readonly [vorher: number, da: number, nachher: number],
): Keyframe[] {
  return [
    { t: ein[0], v: vorher, raus: UEBERSCHWING_ANFASSER.raus },
    { t: ein[1], v: da, rein: WEICH_ANFASSER.rein, raus: GERADE_RAUS.raus },
    { t: halt[1], v: da, raus: WEICH_ANFASSER.raus },
    { t: aus[1], v: nachher, rein: WEICH_ANFASSER.rein },
  ];
}
