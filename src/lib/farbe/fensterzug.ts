import { begrenzt } from '../begrenzt.ts';
import { gedreht, type Punkt, plus } from '../bild/punkt.ts';
import type { Umriss } from '../bild/umriss.ts';
import type { Farbfenster } from '../projekt/farbtypen.ts';
import { anteil } from './farbe.ts';
import { fensterform, fensterPosition, fensterPunktSetzen, type VollesFenster } from './fenster.ts';

/** What the hand does to a window on the picture. */

/** Shares of the picture that a window's sides may have. */
export const FENSTER_SEITE = { min: 0.02, max: 2 };

/** How the picture lies in the frame, and whether it is mirrored there. */
export interface Fensterbild {
  umriss: Umriss;
  spiegel: { h: boolean; v: boolean };
}

/** A window as it stands in the frame, in pixels of it. */
export interface Farbfensterlage {
  mitte: Punkt;
  /** Half its width and height. */
  a: number;
  e: number;
  /** Degrees, clockwise. */
  drehung: number;
  /** Its shape: that of its form, or a rectangle where it covers more than one place. */
  eckig: boolean;
  /** Share up to which it counts in full. */
  innen: number;
}

const richtung = ({ h, v }: Fensterbild['spiegel']) => ({ x: h ? -1 : 1, y: v ? -1 : 1 });

/** Where a window stands at a clip time. */
export function fensterlage(fenster: VollesFenster, zeit: number, bild: Fensterbild): Farbfensterlage {
  const { umriss, spiegel } = bild;
  const { x, y, a, e, eckig, innen } = fensterform(fenster, zeit);
  const r = richtung(spiegel);
  const weg = { x: (x - 0.5) * umriss.b * r.x, y: (y - 0.5) * umriss.h * r.y };
  return {
    mitte: plus(umriss.mitte, gedreht(weg, umriss.drehung)),
    a: a * umriss.b,
    e: e * umriss.h,
    drehung: umriss.drehung + fenster.drehung * r.x * r.y,
    eckig,
    innen,
  };
}

/** The window moved by a way in the frame. */
export function fensterVerschoben(
  fenster: VollesFenster,
  zeit: number,
  { umriss, spiegel }: Fensterbild,
  weg: Punkt,
): Farbfenster {
  const { x, y } = fensterPosition(fenster, zeit);
  const r = richtung(spiegel);
  const imBild = gedreht(weg, -umriss.drehung);
  const neuX = anteil(x + (imBild.x * r.x) / umriss.b);
  const neuY = anteil(y + (imBild.y * r.y) / umriss.h);
  return { ...fenster, ...fensterPunktSetzen(fenster, zeit, neuX, neuY) };
}

/** The window with one of its sides moved; the middle stays. `seite` points from there to the side. */
export function fensterGedehnt(
  fenster: VollesFenster,
  { umriss }: Fensterbild,
  drehung: number,
  seite: Punkt,
  weg: Punkt,
): Farbfenster {
  const imFenster = gedreht(weg, -drehung);
  const laenge = (wert: number) => begrenzt(wert, FENSTER_SEITE.min, FENSTER_SEITE.max);
  return {
    ...fenster,
    b: laenge(fenster.b + (2 * imFenster.x * seite.x) / umriss.b),
    h: laenge(fenster.h + (2 * imFenster.y * seite.y) / umriss.h),
  };
}

/** The window turned by degrees in the frame. */
export function fensterGedreht(fenster: VollesFenster, { spiegel }: Fensterbild, grad: number): Farbfenster {
  const r = richtung(spiegel);
  const neu = fenster.drehung + grad * r.x * r.y;
  return { ...fenster, drehung: neu - 360 * Math.round(neu / 360) };
}
