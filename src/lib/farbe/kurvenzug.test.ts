/*
 * Checks adding, dragging and removing the points of a curve.
 */
import { expect, test } from 'vitest';
import type { Kurvenpunkt } from './gradewerte.ts';
import { baueKurve } from './kurve.ts';
import { punktEinfuegen, punktEntfernen, punktZiehen } from './kurvenzug.ts';

const GERADE: Kurvenpunkt[] = [
  [0, 0],
  [1, 1],
];

test('a new point lies on the curve, and keeps between its neighbours', () => {
  const { punkte, stelle } = punktEinfuegen(GERADE, 0.4, baueKurve(GERADE));
  expect(punkte[stelle]).toEqual([0.4, 0.4]);
  // The point stops 0.01 before its neighbour at 1, and its height at 0.
  expect(punktZiehen(punkte, stelle, [1.3, -2])).toEqual([
    [0, 0],
    [0.99, 0],
    [1, 1],
  ]);
  expect(punktEntfernen(punkte, stelle)).toEqual(GERADE);
  // An end point stays, even when asked to go.
  expect(punktEntfernen(GERADE, 1)).toEqual(GERADE);
});

test('the ends only go up and down, together where they are the same hue', () => {
  const mitte: Kurvenpunkt[] = [
    [0, 0.5],
    [1, 0.5],
  ];
  expect(punktZiehen(mitte, 0, [0.6, 0.8])).toEqual([
    [0, 0.8],
    [1, 0.5],
  ]);
  // On a circle of hues 0 and 1 are the same place, so both ends must share one height.
  expect(punktZiehen(mitte, 0, [0.6, 0.8], true)).toEqual([
    [0, 0.8],
    [1, 0.8],
  ]);
});
