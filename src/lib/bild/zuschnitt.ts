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
