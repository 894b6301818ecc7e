/*
 * Checks that `gradeVoll` replaces missing, null and malformed parts of a stored step with neutral
 * values.
 */
import { expect, it } from 'vitest';
import { gradeVoll, MISCHER_NEUTRAL, PRIMAER_NEUTRAL } from './gradewerte.ts';

it('fills in what a stored correction step lacks and keeps what it has', () => {
  // Eight mixer numbers instead of nine discard the whole mixer, and `aus` counts only when it is
  // exactly true.
  const alt = {
    lift: { m: 0.1 },
    sat: null,
    kurven: { m: [], r: [[0, 0.5]] },
    mischer: [1, 0, 0, 0, 1, 0, 0, 0],
    hdr: { zonen: [{ r: 1 }] },
    aus: 'ja',
  };
  const voll = gradeVoll(alt);
  expect(voll).toMatchObject({
    lift: { r: 0, g: 0, b: 0, m: 0.1 },
    sat: 1,
    lookStaerke: 1,
    primaer: PRIMAER_NEUTRAL,
    mischer: MISCHER_NEUTRAL,
    aus: false,
  });
  expect(voll.kurven).toMatchObject({
    m: [
      [0, 0],
      [1, 1],
    ],
    r: [[0, 0.5]],
  });
  expect(voll.hdr!.zonen.map(({ r }) => r)).toEqual([1, 0, 0, 0, 0, 0]);
  expect(voll).not.toHaveProperty('slice');
  // Completing an already complete step must change nothing.
  expect(gradeVoll(voll)).toEqual(voll);
});
