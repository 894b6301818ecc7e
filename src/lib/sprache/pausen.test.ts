/*
 * Checks the search for pauses on made-up levels and samples whose right answers can be worked out
 * by hand. Most cases run levels through `pausenSchwellen` and hand the result to `pausenFinden`;
 * the last ones fit pauses and words to each other.
 */
import { expect, it } from 'vitest';
import { aufMillisekunden } from '../medien/zeit.ts';
import {
  anWortgrenzen,
  ohneStille,
  PAUSEN_VORGABE,
  pausenFinden,
  pausenSchwellen,
  pegelRahmen,
} from './pausen.ts';

const RATE = 16_000;
const LEISE = -60;
const LAUT = -20;

/** Levels of 20 ms each: so many of them quiet, then so many loud, and so on. */
const pegel = (...laengen: number[]) =>
  Float32Array.from(laengen.flatMap((laenge, i) => Array(laenge).fill(i % 2 ? LAUT : LEISE)));
const enden = (pausen: { von: number; bis: number }[]) =>
  pausen.map(({ von, bis }) => [von, bis].map(aufMillisekunden));

it.each([
  ['leaves air at both ends', [0, 50, 50, 50], [[1.08, 1.92]]],
  ['goes on through a click', [0, 50, 25, 2, 23, 50], [[1.08, 1.92]]],
  [
    'ends where a word begins',
    [0, 50, 50, 20, 50, 50],
    [
      [1.08, 1.92],
      [2.48, 3.32],
    ],
  ],
  ['is one with the next after a short sound', [0, 50, 50, 4, 46, 50], [[1.08, 2.92]]],
  ['as short as a breath is none', [0, 50, 12, 50], []],
  ['may last to the end', [0, 100, 100], [[2.08, 3.92]]],
])('a pause %s', (_name, laengen, erwartet) => {
  const werte = pegel(...laengen);
  // Here the noise is -60 and the loud parts -20, so a pause begins below -45 and ends above -40.
  // Fifty loud frames, then fifty quiet ones, are silence from 1 to 2 s, less 0.08 s at both ends.
  // Two loud frames are a click, as three are needed; four end the pause, but leave only 0.24 s
  // between the two, which become one.
  const schwellen = pausenSchwellen(werte, PAUSEN_VORGABE);
  expect(enden(pausenFinden(werte, 0.02, schwellen, PAUSEN_VORGABE))).toEqual(erwartet);
});

it('measures the noise of the room, not digital silence', () => {
  const proben = Float32Array.from({ length: 3 * RATE }, (_, i) =>
    i < RATE ? 0 : (i < 2 * RATE ? 0.001 : 0.5) * Math.sin(i),
  );
  // A sine's level is its peak divided by √2: 0.001 gives -63 dB and 0.5 gives -9 dB. The first
  // second, at -140, is left out.
  const { rauschen, laut } = pausenSchwellen(pegelRahmen(proben, 320), PAUSEN_VORGABE);
  expect([rauschen, laut]).toEqual([expect.closeTo(-63, 0), expect.closeTo(-9, 0)]);
});

it('silence between sounds that are all equally loud is a pause', () => {
  const musik = (laenge: number) => Array(laenge).fill(LAUT);
  const werte = Float32Array.from([...musik(50), ...Array(50).fill(-140), ...musik(100)]);
  const schwellen = pausenSchwellen(werte, PAUSEN_VORGABE);
  expect(enden(pausenFinden(werte, 0.02, schwellen, PAUSEN_VORGABE))).toEqual([[1.08, 1.92]]);
});

it('who hardly speaks is heard all the same', () => {
  const werte = pegel(500, 20, 480);
  // Only 2% of the frames are loud, so the 90th percentile is still quiet. The 20 that stand out
  // are enough to be measured by themselves.
  const schwellen = pausenSchwellen(werte, PAUSEN_VORGABE);
  expect(enden(pausenFinden(werte, 0.02, schwellen, PAUSEN_VORGABE))).toEqual([
    [0.08, 9.92],
    [10.48, 19.92],
  ]);
});

it('no pause cuts into a word, and under a word there is none', () => {
  const pause = (von: number, bis: number) => ({ von, bis, db: LEISE });
  const wort = (von: number, bis: number) => ({ von, bis, text: 'ja' });
  const woerter = [wort(7.9, 9.1), wort(4, 4.5), wort(5.9, 7)];
  // The second pause lies within a word: its ends would cross, at 9.16 and 7.84, and it is
  // dropped.
  expect(enden(anWortgrenzen([pause(4.4, 6), pause(8, 9)], woerter))).toEqual([[4.56, 5.84]]);
});

it.each([
  ['lasts until the next one begins', [1, 3.4], [1, 1.4]],
  ['begins in the silence before it', [2, 4], [3.4, 4]],
  ['is short, between two pauses', [2, 2.2], [2, 2.2]],
  ['is heard as it was said', [0.5, 1.4], [0.5, 1.4]],
])('silence is no part of a word that %s', (_name, [von, bis], erwartet) => {
  expect(enden(ohneStille([{ von: von!, bis: bis! }], [{ von: 1.4, bis: 3.4 }]))).toEqual([erwartet]);
});
