/*
 * Checks how rate and threshold follow from the range: an hour at 4 a second would be 14,400
 * pictures, so the rate drops to 6000 / 3600, rounded to 1.667.
 */
import { expect, it } from 'vitest';
import { bewegungFps, rauschSchwelle } from './abtastung.ts';

it.each([
  ['a range that fits', 0, 600, 4],
  ['an hour', 0, 3600, 1.667],
  ['a very long range', 100, 20_100, 0.5],
  ['a whole file of unknown length', 0, 0, 4],
])('samples %s at a rate that keeps the number of pictures bounded', (_, von, bis, fps) => {
  expect(bewegungFps(von, bis, 4)).toBe(fps);
});

it('asks for less change the closer the samples lie, but never for more than a coarse rate shows', () => {
  expect([12, 8, 4, 2, 0.5].map(rauschSchwelle)).toEqual([2, 3, 6, 12, 12]);
});
