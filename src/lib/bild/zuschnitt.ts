import { begrenzt } from '../begrenzt.ts';
import type { Clip, Rechteck, ZuschnittPunkt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Pixelmass } from './zelle.ts';

export const GANZES_BILD: Readonly<Rechteck> = { x: 0, y: 0, b: 1, h: 1 };
/** A cropped picture keeps this many pixels a side, so that it still has a shape. */
const KLEINSTER_AUSSCHNITT = 2;

/** The crop at a clip time. Its track moves it and never changes its size; a crop set by hand stays. */
export function zuschnittBei(
  spur: readonly ZuschnittPunkt[] | undefined,
  zuschnitt: Rechteck,
  t: Sekunden<'clip'>,
  fest = false,
): Rechteck {
  if (fest || !spur || spur.length < 2) return zuschnitt;
  const naechster = spur.findIndex((punkt) => punkt.t > t);
  const b = spur.at(naechster)!;
  const a = naechster === 0 ? b : spur.at(naechster - 1)!;
  if (naechster <= 0) return { ...zuschnitt, x: b.x, y: b.y };
  const f = (t - a.t) / Math.max(0.000001, b.t - a.t);
  return { ...zuschnitt, x: a.x + (b.x - a.x) * f, y: a.y + (b.y - a.y) * f };
}

/** The part of its source that a clip shows at clip time `u`, in shares of the source and never beyond it. */
export function ausschnittBei(
  clip: Pick<Clip, 'zuschnitt' | 'zuschnittKf' | 'zuschnittFest'>,
  u: Sekunden<'clip'>,
  quelle: Pixelmass,
): Rechteck {
  if (!clip.zuschnitt) return GANZES_BILD;
  const { x, y, b, h } = zuschnittBei(clip.zuschnittKf, clip.zuschnitt, u, clip.zuschnittFest);
  const breite = begrenzt(b, Math.min(1, KLEINSTER_AUSSCHNITT / quelle.b), 1);
  const hoehe = begrenzt(h, Math.min(1, KLEINSTER_AUSSCHNITT / quelle.h), 1);
  return { x: begrenzt(x, 0, 1 - breite), y: begrenzt(y, 0, 1 - hoehe), b: breite, h: hoehe };
}

/** The whole pixels of a picture that hold all of some parts of it, on even places: colours have half as many. */
export function umschliessend(teile: readonly Rechteck[], { b, h }: Pixelmass): Rechteck {
  const anfang = (achse: 'x' | 'y', laenge: number) =>
    2 * Math.floor((Math.min(...teile.map((teil) => teil[achse])) * laenge) / 2);
  const [x, y] = [anfang('x', b), anfang('y', h)];
  const [rechts, unten] = [
    Math.max(...teile.map((teil) => teil.x + teil.b)) * b,
    Math.max(...teile.map((teil) => teil.y + teil.h)) * h,
  ];
  return {
    x,
    y,
    b: Math.min(b - x, 2 * Math.ceil((rechts - x) / 2)),
    h: Math.min(h - y, 2 * Math.ceil((unten - y) / 2)),
  };
}

/** Some pixels of a picture in shares of its size. */
export const alsAnteil = ({ x, y, b, h }: Rechteck, mass: Pixelmass): Rechteck => ({
  x: x / mass.b,
  y: y / mass.h,
  b: b / mass.b,
  h: h / mass.h,
});

/** Where a part of a picture lies in another one that holds it, in shares of that. */
export const innerhalb = ({ x, y, b, h }: Rechteck, aussen: Rechteck): Rechteck =>
  alsAnteil({ x: x - aussen.x, y: y - aussen.y, b, h }, aussen);
