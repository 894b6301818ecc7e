/*
 * Checks easing of whole properties and deletion of points on a shared sample map.
 */
import { expect, test } from 'vitest';
import { KF, posX, scale } from '../../../../tests/kurvenprobe.ts';
import { allesWeich, punkteLoeschen } from './bearbeiten.ts';

test('every segment of the given properties becomes soft', () => {
  const { kf, abschnitte } = allesWeich(KF, ['scale', 'posX']);
  // The three points of `scale` make two segments; `posX` adds none to the count.
  expect(abschnitte).toBe(2);
  expect(kf.scale?.map(({ rein, raus }) => [rein?.[0], raus?.[0]])).toEqual([
    [undefined, 0.42],
    [0.42, 0.42],
    [0.42, undefined],
  ]);
});

test('without its last keyframe a clip has no keyframe map', () => {
  expect(punkteLoeschen(KF, [scale(0), scale(1), scale(2), posX])).toBeUndefined();
});
