/*
 * Checks how tiles are dragged, resized and typed in: what they snap to, what a locked shape does,
 * and that they stay in the frame.
 */
import { expect, test } from 'vitest';
import { kachelGroesseAendern, kachelMitWert, kachelSeitenmass, kachelZiehen } from './kacheln.ts';

const kachel = (x: number, y: number, b: number, h: number) => ({ x, y, b, h });
/**
 * At this width six pixels are 6 / 150 = 0.04 of the frame.
 */
const buehne = { breite: 150, hoehe: 267, andere: [] };

test('a tile snaps within six pixels, by the anchor that is nearest, and never out of the frame', () => {
  const x = (von: number, b = 0.3) => kachelZiehen(kachel(von, 0.2, b, 0.3), buehne).kachel.x;
  expect(x(0.5 + 5 / 150)).toBe(0.5);
  expect(x(0.5 + 7 / 150)).toBeCloseTo(0.5 + 7 / 150);
  // The right edge, at 0.98, is the anchor that snaps: it goes to 1, and the tile to 0.7.
  expect(x(0.68)).toBeCloseTo(0.7);
  expect(x(0.49, 0.6)).toBeCloseTo(0.4);
  expect(kachelZiehen(kachel(0.52, 0, 0.3, 0.3), { ...buehne, frei: true })).toMatchObject({
    kachel: { x: 0.52 },
    linien: [],
  });
});

test('a handle keeps the other side, takes over a neighbour’s size, and a lock keeps the shape', () => {
  const start = kachel(0.2, 0.2, 0.4, 0.3);
  const frei = { ...buehne, frei: true };
  expect(kachelGroesseAendern(start, 'w', [0.1, 0], frei, 0).kachel).toMatchObject({
    x: expect.closeTo(0.3),
    b: expect.closeTo(0.3),
  });
  // The pulled edge at 0.7 has nothing near it, but the width of 0.5 is within 0.04 of the
  // neighbour's 0.52.
  const daneben = { ...buehne, andere: [kachel(0.03, 0.6, 0.52, 0.11)] };
  const { kachel: gleich, linien } = kachelGroesseAendern(start, 'e', [0.1, 0], daneben, 0);
  expect(gleich.b).toBeCloseTo(0.52);
  expect(linien.at(-1)).toMatchObject({ achse: 'x', grund: 'gleich' });
  // The lock is 1920 / 1080 in shares. The wider pull decides: `b` ends at 0.8 and `h` becomes
  // 0.45, both 864 pixels.
  const quadrat = kachelSeitenmass('1:1', { b: 1080, h: 1920 });
  const { b, h } = kachelGroesseAendern(start, 'se', [0.9, 0.1], frei, quadrat).kachel;
  expect((b * 1080) / (h * 1920)).toBeCloseTo(1);
});

test('a typed value leaves the tile in the frame', () => {
  expect(kachelMitWert(kachel(0.5, 0, 0.4, 0.3), 'b', 1.5)).toMatchObject({ x: 0, b: 1 });
  expect(kachelMitWert(kachel(0.5, 0, 0.4, 0.3), 'x', -0.05)).toMatchObject({ x: 0 });
});
