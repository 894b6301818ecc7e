import type { Clip } from '../projekt/typen.ts';
import type { Punkt } from './punkt.ts';
import { huelle, type Umriss } from './umriss.ts';
import type { Pixelmass } from './zelle.ts';

/** Guides that catch a picture on its way, in shares of the frame on either axis. */
const LINIEN = [0, 0.25, 0.5, 0.75, 1];

/** Distance from which a guide catches, in shares of the frame. */
export const FANGWEITE = 0.012;

/** Closer than this an edge lies on its guide; the rest is rounding. */
const GENAU = 0.000001;

/** What a picture is caught by on an axis: its edges and its middle, or the point at which a title stands. */
type Kanten = readonly number[];

/** What guides may catch of a clip, in shares of the frame. */
export function fangkanten({ type }: Clip, umriss: Umriss, { b, h }: Pixelmass): { x: Kanten; y: Kanten } {
  const { drehpunkt } = umriss;
  if (type !== 'media') return { x: [drehpunkt.x / b], y: [drehpunkt.y / h] };
  const box = huelle(umriss);
  return {
    x: [box.x, box.x + box.b / 2, box.x + box.b].map((kante) => kante / b),
    y: [box.y, box.y + box.h / 2, box.y + box.h].map((kante) => kante / h),
  };
}

function eingefangen(kanten: Kanten, weg: number, weite: number): { weg: number; linie: number | null } {
  let fang: { weg: number; linie: number | null } = { weg, linie: null };
  for (const kante of kanten) {
    const linie = LINIEN.find((eine) => Math.abs(eine - (kante + weg)) < weite);
    if (linie !== undefined) fang = { weg: Math.abs(linie - kante) < GENAU ? 0 : linie - kante, linie };
  }
  return fang;
}

/** A drag's way, and the guides that hold the picture there. */
export interface Fang {
  weg: Punkt;
  linien: { x: number | null; y: number | null };
}

/**
 * Bends the ways of one drag, in shares of the frame, to the guides. A guide never pulls further than the hand has
 * come, so that nothing jumps when a drag begins beside one.
 */
export function fangen(kanten: { x: Kanten; y: Kanten }, weite = FANGWEITE): (weg: Punkt) => Fang {
  const weitester = { x: 0, y: 0 };
  const achse = (name: 'x' | 'y', weg: number) => {
    weitester[name] = Math.max(weitester[name], Math.abs(weg));
    // What already lies on a guide stays there at first.
    return eingefangen(kanten[name], weg, Math.min(weite, weitester[name] + GENAU));
  };
  return (weg) => {
    const x = achse('x', weg.x);
    const y = achse('y', weg.y);
    return { weg: { x: x.weg, y: y.weg }, linien: { x: x.linie, y: y.linie } };
  };
}
