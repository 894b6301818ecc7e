/*
 * Checks that curves turned into straight lines stay close to the original, and that holds,
 * straight segments and empty lists give exact points. The first test shapes a three-second
 * segment with each preset, linearises it and compares both through `wertAus`; the table below it
 * calls `linearisiere` directly.
 */
import { expect, it } from 'vitest';
import type { Keyframe } from '../projekt/typen.ts';
import { GENAUIGKEIT, linearisiere, spurenLinearisieren } from './linear.ts';
import { wertAus } from './liste.ts';
import { VORLAGEN, vorlageAufAbschnitt } from './tabelle.ts';

/** A large change in every property: across the frame, once around, from silence to double. */
const WEG = { posX: 1, scale: 3, rotation: 360, opacity: 1, volume: 2 };

it.each(VORLAGEN)('the straight lines of the export stay within the tolerance of "$name"', ({ id }) => {
  for (const [feld, weg] of Object.entries(WEG)) {
    const kurve = vorlageAufAbschnitt(
      [
        { t: 0, v: 0 },
        { t: 3, v: weg },
      ],
      0,
      id,
    );
    const linie = spurenLinearisieren({ [feld]: kurve })![feld]!;
    // 3001 samples one millisecond apart cover the segment from 0 to 3 s, both ends included.
    const abstaende = Array.from({ length: 3001 }, (_, ms) => {
      return Math.abs(wertAus(linie, ms / 1000) - wertAus(kurve, ms / 1000));
    });
    // The one percent of slack is needed because subdivision compares nine inner places of a
    // stretch, and the curve can stray slightly further between them.
    expect(Math.max(...abstaende), feld).toBeLessThan(GENAUIGKEIT[feld]! * 1.01);
  }
});

it.each<{ was: string; liste: Keyframe[]; erwartet: [number, number][] }>([
  {
    was: 'a held value jumps one millisecond before the next key',
    liste: [
      { t: 1, v: 10, halt: true },
      { t: 2, v: 20 },
    ],
    erwartet: [
      [1, 10],
      [1.999, 10],
      [2, 20],
    ],
  },
  {
    was: 'a hold of two milliseconds has no room for that',
    liste: [
      { t: 0, v: 10, halt: true },
      { t: 0.002, v: 20 },
    ],
    erwartet: [
      [0, 10],
      [0.002, 20],
    ],
  },
  {
    was: 'straight segments stay as they are, in the order of their times',
    liste: [
      { t: 2, v: 3 },
      { t: 0, v: 1 },
    ],
    erwartet: [
      [0, 1],
      [2, 3],
    ],
  },
  { was: 'nothing stays nothing', liste: [], erwartet: [] },
])('$was', ({ liste, erwartet }) => {
  // The tolerance of 0.001 has no effect on these cases, since none of them reaches the
  // subdivision of curves.
  expect(linearisiere(liste, 0.001)).toEqual(erwartet.map(([t, v]) => ({ t, v })));
});

it('a map without keyframes has no lines', () => {
  expect(spurenLinearisieren({ scale: [] })).toBeUndefined();
});
