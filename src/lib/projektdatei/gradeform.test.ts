/*
 * Checks that the grade reader drops unusable values one by one and that the colour function still
 * computes finite numbers from what is left.
 */
import { expect, test } from 'vitest';
import { gradeFunktion } from '../farbe/kette.ts';
import { grade } from './gradeform.ts';

test('a broken value in a grade costs only that value', () => {
  const fremd = {
    lift: { r: 'rot', m: 0.1 },
    kurven: { m: 'krumm', r: [[0, 0], [0.5], [1, 0.5]] },
    hdr: { zonen: [null, { m: 1 }], breite: null },
    mischArt: 'constructor',
    sat: Number.POSITIVE_INFINITY,
    spaeter: 7,
  };
  const gelesen = grade(fremd, () => {})!;
  // The broken point leaves `kurven.r` altogether, whereas the null zone stays as `{}`, because
  // zones count by their place.
  expect(gelesen).toEqual({
    lift: { m: 0.1 },
    kurven: {
      r: [
        [0, 0],
        [1, 0.5],
      ],
    },
    hdr: { zonen: [{}, { m: 1 }] },
    spaeter: 7,
  });
  expect(gradeFunktion(gelesen)(0.1, 0.5, 0.9).every(Number.isFinite)).toBe(true);
});
