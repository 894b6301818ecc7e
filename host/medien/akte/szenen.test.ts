/*
 * Checks which peaks in a row of motion values count as hard cuts, and at what time.
 */
import { expect, it } from 'vitest';
import { szenenAusBewegung } from './szenen.ts';

/** Mean changes of 40 samples, quiet but for the named ones. */
const staerken = (ausschlag: Record<number, number>) =>
  Array.from({ length: 40 }, (_, i) => ausschlag[i] ?? 2);

// At 12 samples a second index 11 gives (11 + 1) / 12 = 1 second; index 14 comes 0.25 seconds
// later, under the 0.4 needed. With a median of 2 the threshold is 2 * 3.2 = 6.4, so 7 still
// counts.
it.each([
  ['a single spike is a cut', staerken({ 11: 40 }), [1]],
  ['a spike in the last change is one too', staerken({ 39: 40 }), [3.333]],
  ['the first two changes never are', staerken({ 0: 40, 1: 40 }), []],
  ['of two spikes close together only the first counts', staerken({ 11: 40, 14: 40, 23: 40 }), [1, 2]],
  ['one hard cut doesn’t hide a weaker one', staerken({ 11: 200, 23: 7 }), [1, 2]],
  ['a camera move is no cut', staerken({ 10: 4, 11: 7, 12: 11, 13: 16, 14: 16, 15: 11, 16: 7 }), []],
  ['a still picture has no cuts, whatever its noise', staerken({ 11: 1.5 }).map((s) => s / 6), []],
  ['fewer than three changes say nothing', [2, 90], []],
])('%s', (_name, werte, schnitte) => {
  expect(szenenAusBewegung(werte, 12)).toEqual(schnitte);
});
