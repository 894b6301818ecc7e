import { begrenzt } from '../begrenzt.ts';
import { ANKERMITTE } from '../clip/anker.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { hatKf } from '../keyframes/liste.ts';
import { werteFelder } from '../keyframes/schreiben.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { GROESSENGRENZEN, griffFelder, griffwert } from './griffwerte.ts';
import { bewegungBei } from './lage.ts';
import { gedreht, mal, minus, type Punkt, plus } from './punkt.ts';
import type { Umriss } from './umriss.ts';
import type { Pixelmass } from './zelle.ts';

/** A picture never shrinks to less than this share of its size in one drag, however far the hand goes. */
const KLEINSTER_FAKTOR = 0.1;

/** The fields that move a clip's picture at clip time `u` by pixels of the frame. */
export function clipVerschoben(
  clip: Clip,
  u: Sekunden<'clip'>,
  { zelle }: Umriss,
  weg: Punkt,
): Partial<Clip> {
  return griffFelder(clip, u, {
    ...(weg.x && { x: griffwert(clip, 'x', u) + weg.x / zelle.b }),
    ...(weg.y && { y: griffwert(clip, 'y', u) + weg.y / zelle.h }),
  });
}

/** The fields that make a clip's picture grow by a factor; one that keyframes have made vanish grows from the smallest size. */
export function gewachsen(clip: Clip, u: Sekunden<'clip'>, faktor: number): Partial<Clip> {
  const groesse = griffwert(clip, 'groesse', u) || GROESSENGRENZEN.von;
  return griffFelder(clip, u, { groesse: groesse * faktor });
}

/** The same direction, told by at most half a turn. */
const halberKreis = (grad: number) => 180 - ((((180 - grad) % 360) + 360) % 360);

/** The fields that turn a clip's picture by degrees, clockwise. Only keyframes tell one turn from two. */
export function weitergedreht(clip: Clip, u: Sekunden<'clip'>, grad: number): Partial<Clip> {
  const drehung = griffwert(clip, 'drehung', u) + grad;
  return griffFelder(clip, u, { drehung: hatKf(clip, 'rotation') ? drehung : halberKreis(drehung) });
}

/** Factor by which a picture grows so that the point that the hand took at `von` follows it by `weg`. */
export function zugfaktor({ mitte, drehpunkt, b, h }: Umriss, von: Punkt, weg: Punkt): number {
  const vomDrehpunkt = minus(von, drehpunkt);
  const halbe = Math.hypot(b, h) / 2;
  // Taken close to the pivot, a picture would grow beyond all measure.
  const nah = Math.hypot(vomDrehpunkt.x, vomDrehpunkt.y) < halbe / 2;
  const arm = nah ? minus(von, mitte) : vomDrehpunkt;
  const laenge = Math.max(1, Math.hypot(arm.x, arm.y));
  return Math.max(KLEINSTER_FAKTOR, 1 + (weg.x * arm.x + weg.y * arm.y) / laenge ** 2);
}

/** Degrees, clockwise, by which a hand has turned about a point, the shorter way round. */
export function drehweg(um: Punkt, von: Punkt, nach: Punkt): number {
  const winkel = (punkt: Punkt) => (Math.atan2(punkt.y - um.y, punkt.x - um.x) * 180) / Math.PI;
  return halberKreis(winkel(nach) - winkel(von));
}

const AM_RAND = 0.5;

/**
 * The fields that put the pivot of a media clip at a place of the frame. Its picture stays where it is at clip time
 * `u`, however large and turned it is.
 */
export function drehpunktVersetzt(
  clip: Clip,
  u: Sekunden<'clip'>,
  rahmen: Pixelmass,
  { mitte, drehpunkt, zelle }: Umriss,
  ort: Punkt,
): Partial<Clip> {
  const { skala, drehung } = bewegungBei(clip, u);
  const anteil = (wert: number) => {
    const gehalten = begrenzt(wert, -AM_RAND, AM_RAND);
    return Math.abs(gehalten) < ANKERMITTE ? 0 : gehalten;
  };
  const gewuenscht = mal(gedreht(minus(ort, mitte), -drehung), 1 / Math.max(0.001, skala));
  const neu = { x: anteil(gewuenscht.x / rahmen.b), y: anteil(gewuenscht.y / rahmen.h) };
  const alt = { x: clipWert(clip, 'ankerX', u), y: clipWert(clip, 'ankerY', u) };

  // Unscaled and level, a picture stands where its position has it: the pivot's own way from there is what counts.
  const stand = (anker: Punkt, punkt: Punkt) =>
    minus(punkt, { x: anker.x * rahmen.b, y: anker.y * rahmen.h });
  const neuerPunkt = plus(mitte, gedreht(mal({ x: neu.x * rahmen.b, y: neu.y * rahmen.h }, skala), drehung));
  const weg = minus(stand(neu, neuerPunkt), stand(alt, drehpunkt));
  const felder = werteFelder(clip, u, {
    ankerX: neu.x,
    ankerY: neu.y,
    posX: clipWert(clip, 'posX', u) + weg.x / zelle.b,
    posY: clipWert(clip, 'posY', u) + weg.y / zelle.h,
  });
  for (const feld of ['ankerX', 'ankerY'] as const) if (felder[feld] === 0) felder[feld] = undefined;
  return felder;
}
