import { begrenzt } from '../begrenzt.ts';
import { anteil } from './farbe.ts';
import type { Kurvenpunkt } from './gradewerte.ts';

/** What the hand does to the points of a curve. */

/** Neighbouring points keep this distance. */
const ABSTAND = 0.01;

/** The curve with a new point on it, which leaves its shape as it is, and the place of that point in the list. */
export function punktEinfuegen(
  punkte: readonly Kurvenpunkt[],
  x: number,
  kurve: (x: number) => number,
): { punkte: Kurvenpunkt[]; stelle: number } {
  const danach = punkte.findIndex((punkt) => punkt[0] > x);
  const stelle = danach < 0 ? punkte.length : danach;
  return { punkte: punkte.toSpliced(stelle, 0, [x, anteil(kurve(x))]), stelle };
}

/**
 * The curve with one point moved. It never passes its neighbours, and those at the ends only go up and down; in a curve
 * over the hues, where both ends are the same hue, they go together.
 */
export function punktZiehen(
  punkte: readonly Kurvenpunkt[],
  stelle: number,
  [x, y]: Kurvenpunkt,
  periodisch = false,
): Kurvenpunkt[] {
  const letzter = punkte.length - 1;
  const amEnde = stelle === 0 || stelle === letzter;
  const neuX = amEnde
    ? punkte[stelle]![0]
    : begrenzt(x, punkte[stelle - 1]![0] + ABSTAND, punkte[stelle + 1]![0] - ABSTAND);
  const mit = (i: number) => i === stelle || (periodisch && amEnde && (i === 0 || i === letzter));
  return punkte.map((punkt, i) => (mit(i) ? [i === stelle ? neuX : punkt[0], anteil(y)] : punkt));
}

/** The curve without a point; those at the ends stay. */
export const punktEntfernen = (punkte: readonly Kurvenpunkt[], stelle: number): Kurvenpunkt[] =>
  punkte.filter((_, i) => i !== stelle || i === 0 || i === punkte.length - 1);
