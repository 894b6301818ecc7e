import { begrenzt } from '../begrenzt.ts';
import type { Rechteck } from '../projekt/typen.ts';

/** A crop of the source, told by its middle; all in shares of the picture. */
export interface Zone extends Rechteck {
  id: string;
  name: string;
}

const KLEINSTE_ZONE = 0.02;

/** The clip's crop for a zone. */
export const zoneZuschnitt = ({ x, y, b, h }: Zone): Rechteck => ({
  x: begrenzt(x - b / 2, 0, 1),
  y: begrenzt(y - h / 2, 0, 1),
  b: begrenzt(b, KLEINSTE_ZONE, 1),
  h: begrenzt(h, KLEINSTE_ZONE, 1),
});

/** The zone that a clip's crop shows. */
export const zuschnittZone = ({ x, y, b, h }: Rechteck, id: string, name: string): Zone => ({
  id,
  name,
  x: x + b / 2,
  y: y + h / 2,
  b,
  h,
});

/** The widest zone with an aspect ratio in pixels that fits into a source. */
export const groessteBreite = (seite: number, quelleB: number, quelleH: number): number =>
  Math.min(1, (seite * quelleH) / quelleB);

/** The zone with an aspect ratio in pixels, inside the source. It keeps its width and its middle as far as it can. */
export function zoneAnpassen(zone: Zone, seite: number, quelleB: number, quelleH: number): Zone {
  const b = begrenzt(zone.b, KLEINSTE_ZONE, groessteBreite(seite, quelleB, quelleH));
  const h = Math.min(1, (b * quelleB) / (seite * quelleH));
  return { ...zone, b, h, x: begrenzt(zone.x, b / 2, 1 - b / 2), y: begrenzt(zone.y, h / 2, 1 - h / 2) };
}
