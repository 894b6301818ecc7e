import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';

/** Size and place of a picture in the frame, as clips hold them: 1 shows it whole, 0/0 in the middle. */
export type Lagefelder = Pick<Clip, 'scale' | 'posX' | 'posY'>;

/** A point in a picture, in shares of its size. */
export interface Bildpunkt {
  x: number;
  y: number;
}

/** How far a picture that is `groesse` times as long as the frame can move before it uncovers an edge. */
export const spielraum = (groesse: number): number => Math.max(0, (groesse - 1) / 2);

/** How far such a picture must move to bring a point of it to the middle. */
export function versatz(groesse: number, punkt: number): number {
  const frei = spielraum(groesse);
  return begrenzt((0.5 - punkt) * groesse, -frei, frei) || 0;
}

/**
 * Places a picture in a frame: whole, or so large that it fills it. With a subject the filling picture moves
 * towards it, as far as the frame stays covered.
 */
export function lageFuer(
  breite: number,
  hoehe: number,
  rahmenBreite: number,
  rahmenHoehe: number,
  fuellen: boolean,
  motiv: Bildpunkt | null = null,
): Lagefelder {
  const verhaeltnis = (breite * rahmenHoehe) / (hoehe * rahmenBreite);
  if (!fuellen || !Number.isFinite(verhaeltnis) || verhaeltnis <= 0) return { scale: 1, posX: 0, posY: 0 };
  return {
    scale: Math.max(verhaeltnis, 1 / verhaeltnis),
    posX: motiv ? versatz(Math.max(1, verhaeltnis), motiv.x) : 0,
    posY: motiv ? versatz(Math.max(1, 1 / verhaeltnis), motiv.y) : 0,
  };
}
