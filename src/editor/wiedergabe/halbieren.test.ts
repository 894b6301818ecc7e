/*
 * Checks the halving of a small frame against means worked out pixel by pixel.
 */
import { expect, test } from 'vitest';
import { halbieren } from './halbieren.ts';

test('each pixel of half a frame is the mean of four, in all planes', () => {
  const [b, h] = [16, 8];
  // The first plane holds 0 to 232, the second 174 to 255. The chequers of the third make each sum
  // 510, so 127.5 must become 128.
  const ebenen = [
    { b, h, wert: (x: number, y: number) => 15 * x + y },
    { b: b / 2, h: h / 2, wert: (x: number, y: number) => 255 - 3 * x - 20 * y },
    { b: b / 2, h: h / 2, wert: (x: number, y: number) => (x + y) % 2 && 255 },
  ];
  const felder = (b: number, h: number) =>
    Array.from({ length: b * h }, (_, i) => [i % b, Math.floor(i / b)] as const);
  const pixel = Uint8Array.from(ebenen.flatMap(({ b, h, wert }) => felder(b, h).map(([x, y]) => wert(x, y))));
  const soll = ebenen.flatMap(({ b, h, wert }) =>
    felder(b / 2, h / 2).map(([x, y]) => {
      const vier = [0, 1, 2, 3].map((i) => wert(2 * x + (i % 2), 2 * y + (i >> 1)));
      return Math.floor((vier.reduce((a, b) => a + b) + 2) / 4);
    }),
  );
  halbieren(pixel.buffer, b, h);
  // The 192 bytes shrink to 48 at the front; the rest is left over.
  expect([...pixel.slice(0, soll.length)]).toEqual(soll);
});
