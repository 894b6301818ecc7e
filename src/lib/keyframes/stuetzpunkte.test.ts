/*
 * Checks that a table cut to a time span keeps its line, with times counted anew from the cut's
 * start.
 */
import { expect, it } from 'vitest';
import { tabellenKfAusschnitt } from './stuetzpunkte.ts';

const bahn = [
  { t: 0, x: 0 },
  { t: 1, x: 10 },
  { t: 2, x: 40 },
];

// Cutting 0.5 to 1.5 interpolates both ends: 5 at the start, 10 + 30 * 0.5 = 25 at the end.
// Without an end no closing point is added, so 2.5 leaves a single point and gives nothing.
it.each([
  {
    von: 0.5,
    bis: 1.5,
    erwartet: [
      { t: 0, x: 5 },
      { t: 0.5, x: 10 },
      { t: 1, x: 25 },
    ],
  },
  {
    von: 1,
    bis: 2,
    erwartet: [
      { t: 0, x: 10 },
      { t: 1, x: 40 },
    ],
  },
  {
    von: 1.5,
    bis: undefined,
    erwartet: [
      { t: 0, x: 25 },
      { t: 0.5, x: 40 },
    ],
  },
  {
    von: 3,
    bis: 4,
    erwartet: [
      { t: 0, x: 40 },
      { t: 1, x: 40 },
    ],
  },
  { von: 2.5, bis: undefined, erwartet: undefined },
  { von: 1, bis: 1, erwartet: undefined },
])('a table cut to $von–$bis follows the same line', ({ von, bis, erwartet }) => {
  expect(tabellenKfAusschnitt(bahn, von, bis)).toEqual(erwartet);
});
