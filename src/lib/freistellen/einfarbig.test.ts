/*
 * Draws one small picture and runs the mask for one-colour backgrounds over it. The ring closes
 * off a hole that is as bright as the background, so the mask has to follow connection and not
 * colour alone. The tests vary only the tightening of the edge.
 */
import { expect, test } from 'vitest';
import { einfarbigMaske, randfarbe } from './einfarbig.ts';

const B = 40;
const H = 30;
/** A red ring with a white hole on almost white. */
const bild = Uint8ClampedArray.from({ length: 4 * B * H }, (_, i) => {
  const [x, y] = [Math.floor(i / 4) % B, Math.floor(i / 4 / B)];
  const r = Math.hypot(x - 20, y - 15);
  if (i % 4 === 3) return 255;
  // The hole is about 18 off the edge colour, summed over three channels, and the limit is 0.09 *
  // 765, about 69. Only the ring keeps it.
  if (r < 4) return 255;
  return r < 10 ? [200, 30, 30][i % 4]! : 250 - (x % 3);
});
const werte = { toleranz: 0.09, weichheit: 0, beschnitt: 0 };

test('a white background goes, a white hole in the subject stays', () => {
  const { alpha } = einfarbigMaske(bild, B, H, werte);
  const bei = (x: number, y: number) => alpha[y * B + x];
  expect([bei(0, 0), bei(39, 29), bei(20, 2), bei(20, 8), bei(20, 15)]).toEqual([0, 0, 0, 255, 255]);
  expect(randfarbe(bild, B, H).streuung).toBeLessThan(0.01);
});

test('a tightened edge moves inwards, and nothing wraps around the picture', () => {
  const anzahl = (beschnitt: number) =>
    einfarbigMaske(bild, B, H, { ...werte, beschnitt }).alpha.filter((wert) => wert > 0).length;
  const radius = (flaeche: number) => Math.sqrt(flaeche / Math.PI);
  // 0.25 of the 12 passes makes 3.
  expect(radius(anzahl(0)) - radius(anzahl(0.25))).toBeCloseTo(3, 0);
  const rand = bild.slice();
  rand.fill(0, 4 * (B * 15 + 38), 4 * (B * 15 + 40));
  expect(einfarbigMaske(rand, B, H, { ...werte, beschnitt: 0.1 }).alpha[16 * B]).toBe(0);
});
