/*
 * Checks the conversions between the curve's drawing and its values: height to tempo and back,
 * even spacing, and picking a point.
 */
import { expect, test } from 'vitest';
import { TEMPO_VORLAGEN } from '../../lib/tempo/kurve.ts';
import { gleichmaessig, HOEHE, naechsterPunkt, tempoVon, yVon } from './kurvenbild.ts';

test('a height means the tempo that is drawn there, and near 1× exactly that', () => {
  expect([0, HOEHE].map(tempoVon)).toEqual([10, 0.1]);
  expect([0.1, 0.25, 0.5, 1.07, 4, 10].map((tempo) => tempoVon(yVon(tempo)))).toEqual([
    0.1, 0.25, 0.5, 1.07, 4, 10,
  ]);
  // 1.05 snaps to 1, while 1.07 above keeps its value.
  expect(tempoVon(yVon(1.05))).toBe(1);
});

test('a preset lies evenly over the clip', () => {
  expect(gleichmaessig(TEMPO_VORLAGEN[0].werte).map(([position]) => position)).toEqual([
    0, 0.2, 0.4, 0.6, 0.8, 1,
  ]);
});

test('the hand takes the nearest point', () => {
  const kurve: [number, number][] = [
    [0, 1],
    [0.4, 2],
    [0.9, 1],
  ];
  // 0.6 lies 0.2 from the second point and 0.3 from the third.
  expect([0, 0.6, 0.7, 1].map((position) => naechsterPunkt(kurve, position))).toEqual([0, 1, 2, 2]);
});
