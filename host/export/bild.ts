import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { VORMULTIPLIZIERT } from '../../src/lib/effekte/filterschritte.ts';
import type { Rechteck } from '../../src/lib/projekt/typen.ts';
import type { Filmlauf } from './lauf.ts';
import type { Farbbild } from './schablone.ts';

/** A stream of pictures and where it lies in the frame, in whole pixels. */
export interface Bild extends Rechteck, Farbbild {}

/** The frame of the film. */
export const rahmenVon = ({ nutzlast }: Filmlauf): Rechteck => ({
  x: 0,
  y: 0,
  b: nutzlast.output.width,
  h: nutzlast.output.height,
});

/** What two rectangles have in common; null when that is nothing. */
export function schnittmenge(a: Rechteck, b: Rechteck): Rechteck | null {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const breite = Math.min(a.x + a.b, b.x + b.b) - x;
  const hoehe = Math.min(a.y + a.h, b.y + b.h) - y;
  return breite > 0 && hoehe > 0 ? { x, y, b: breite, h: hoehe } : null;
}

/** A rectangle with its edges on whole pixels. */
export function aufPixeln({ x, y, b, h }: Rechteck): Rechteck {
  const [links, oben] = [Math.round(x), Math.round(y)];
  return {
    x: links,
    y: oben,
    b: Math.max(1, Math.round(x + b) - links),
    h: Math.max(1, Math.round(y + h) - oben),
  };
}

/** The next even number. */
export const gerade = (wert: number): number => 2 * Math.ceil(wert / 2);

export const gleichesMass = (a: Pixelmass, b: Pixelmass): boolean => a.b === b.b && a.h === b.h;

/** Whether a picture hides everything below it. */
export const fuelltRahmen = (lauf: Filmlauf, bild: Bild): boolean =>
  bild.deckend && gleichesMass(bild, rahmenVon(lauf));

/**
 * A picture alone in the whole frame, transparent around it. Its transparency is premultiplied: only so the edges stay
 * clean when pixels of different opacity are mixed.
 */
export function imRahmen(lauf: Filmlauf, bild: Bild): string {
  const { b, h } = rahmenVon(lauf);
  const platz = gleichesMass(bild, { b, h }) ? [] : [`pad=${b}:${h}:${bild.x}:${bild.y}:black@0`];
  return lauf.graph.kette(
    [bild.marke],
    'format=gbrap',
    ...platz,
    ...(bild.deckend ? [] : [VORMULTIPLIZIERT]),
  );
}
