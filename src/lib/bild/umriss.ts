import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { bewegungBei, bildlage } from './lage.ts';
import { gedreht, mal, type Punkt, plus } from './punkt.ts';
import { titelLage } from './titel.ts';
import type { Pixelmass } from './zelle.ts';

/** A clip's picture as it stands in the frame, in pixels of it: a rectangle turned about its middle. */
export interface Umriss extends Pixelmass {
  mitte: Punkt;
  /** Degrees, clockwise. */
  drehung: number;
  /** What stays in its place when the clip turns or grows. */
  drehpunkt: Punkt;
  /** The cell, or else the frame: its position counts in sizes of it, and nothing shows outside. */
  zelle: Rechteck;
}

/** Outline of a media clip at clip time `u`; of `quelle`, the size of its picture, only the proportions matter. */
export function bildumriss(clip: Clip, u: Sekunden<'clip'>, rahmen: Pixelmass, quelle: Pixelmass): Umriss {
  const { kasten, drehung, zelle } = bildlage(clip, u, rahmen, quelle);
  const mitte = { x: kasten.x + kasten.b / 2, y: kasten.y + kasten.h / 2 };
  const anker = { x: clipWert(clip, 'ankerX', u) * rahmen.b, y: clipWert(clip, 'ankerY', u) * rahmen.h };
  const drehpunkt = plus(mitte, gedreht(mal(anker, bewegungBei(clip, u).skala), drehung));
  return { mitte, b: kasten.b, h: kasten.h, drehung, drehpunkt, zelle };
}

/** What a title or sticker covers before its clip moves it: pixels of the frame from its own point, then turned about that. */
export interface Eigenbild extends Rechteck {
  drehung: number;
}

/** Outline of a title or sticker at clip time `u`. */
export function titelumriss(clip: Clip, u: Sekunden<'clip'>, rahmen: Pixelmass, eigen: Eigenbild): Umriss {
  const { punkt, dx, dy, skala, drehung } = titelLage(clip, u, rahmen.b, rahmen.h);
  const drehpunkt = plus(punkt, { x: dx, y: dy });
  const gesamt = drehung + eigen.drehung;
  const mitte = { x: eigen.x + eigen.b / 2, y: eigen.y + eigen.h / 2 };
  return {
    mitte: plus(drehpunkt, gedreht(mal(mitte, skala), gesamt)),
    b: eigen.b * skala,
    h: eigen.h * skala,
    drehung: gesamt,
    drehpunkt,
    zelle: { x: 0, y: 0, ...rahmen },
  };
}

/** The corners of an outline, clockwise from the picture's upper left one. */
export function ecken({ mitte, b, h, drehung }: Umriss): [Punkt, Punkt, Punkt, Punkt] {
  const ecke = (x: number, y: number) => plus(mitte, gedreht({ x: x * b, y: y * h }, drehung));
  return [ecke(-0.5, -0.5), ecke(0.5, -0.5), ecke(0.5, 0.5), ecke(-0.5, 0.5)];
}

/** The upright rectangle around an outline. */
export function huelle(umriss: Umriss): Rechteck {
  const punkte = ecken(umriss);
  const xe = punkte.map(({ x }) => x);
  const ye = punkte.map(({ y }) => y);
  const x = Math.min(...xe);
  const y = Math.min(...ye);
  return { x, y, b: Math.max(...xe) - x, h: Math.max(...ye) - y };
}
