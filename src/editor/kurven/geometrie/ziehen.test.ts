/*
 * Checks the pure arithmetic of dragging points and handles. Each case starts from the same sample
 * keyframes and gives the whole way since the press, not a step. Besides the new times and values,
 * the tests follow the place of a moved point in its list, since later edits find it by that.
 */
import { expect, test } from 'vitest';
import { KF, posX, scale } from '../../../../tests/kurvenprobe.ts';
import type { Keyframeort } from './auswahl.ts';
import { punkteLoeschen } from './bearbeiten.ts';
import { anfasserZiehen, punkteZiehen } from './ziehen.ts';

const GRENZEN = { dauer: 4, fps: 30 };

function ziehen(
  punkte: Keyframeort[],
  zeit: number,
  grenzen: { dauer: number; fps: number | null } = GRENZEN,
) {
  return punkteZiehen(KF, punkte, { zeit, wert: () => 0.25 }, grenzen);
}

test('a point dragged past its neighbour is still the one in the hand', () => {
  const { kf, punkte } = ziehen([scale(0)], 1.5);
  expect(kf.scale).toEqual([
    { t: 2, v: 2 },
    { t: 2.5, v: 1.25 },
    { t: 3, v: 1 },
  ]);
  expect(punkte).toEqual([{ feld: 'scale', i: 1, t: 2.5 }]);
  expect(punkteLoeschen(kf, punkte)?.scale).toEqual([
    { t: 2, v: 2 },
    { t: 3, v: 1 },
  ]);
  // A property without a dragged point keeps the very same list, not a copy.
  expect(kf.posX).toBe(KF.posX);
});

test.each([
  { weg: 0.52, fps: 30, t: 2.533 },
  { weg: 0.5204, fps: null, t: 2.52 },
  { weg: 9, fps: 30, t: 4 },
  { weg: -9, fps: 30, t: 0 },
])('a point at 2 s moved by $weg s comes to lie at $t s', ({ weg, fps, t }) => {
  expect(ziehen([scale(1)], weg, { dauer: 4, fps }).punkte[0]?.t).toBe(t);
});

test('a group stops at the end of the clip without losing its distances', () => {
  // The last point stands at 3 s, so all three move by only 1 s. The first scale point then shares
  // 2 s with its unmoved neighbour, and the stable sort leaves it in front.
  const { punkte } = ziehen([posX, scale(0), scale(2)], 9);
  expect(punkte).toEqual([
    { feld: 'posX', i: 0, t: 3 },
    { feld: 'scale', i: 0, t: 2 },
    { feld: 'scale', i: 2, t: 4 },
  ]);
});

test('a handle follows the hand, and mirrored the other one points the opposite way', () => {
  const liste = KF.scale;
  const weg = { zeit: 0.1, wert: -0.2 };
  const raus = anfasserZiehen(
    liste,
    { art: 'anfasser', feld: 'scale', i: 1, seite: 'raus' },
    weg,
    { lo: 0, hi: 1 },
    false,
  );
  const rein = anfasserZiehen(
    liste,
    { art: 'anfasser', feld: 'scale', i: 1, seite: 'rein' },
    weg,
    { lo: 0, hi: 1 },
    true,
  );
  const nah = (werte?: readonly number[]) => werte?.map((wert) => Number(wert.toFixed(4)));
  // The next point is 1 s later and 1 lower, so a third becomes 1/3 + 0.1 / 1 and 1/3 + -0.2 / -1.
  expect([nah(raus[1]?.raus), raus[1]?.rein]).toEqual([[0.4333, 0.5333], undefined]);
  expect(nah(rein[1]?.rein)).toEqual([0.2333, 0.5333]);
  const [x, y] = rein[1]!.raus!;
  expect(y / x).toBeCloseTo(0.5333 / 0.2333, 2);
});
