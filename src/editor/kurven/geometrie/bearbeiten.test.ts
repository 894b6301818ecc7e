import { expect, test } from 'vitest';
import type { KfKarte } from '../../../lib/projekt/typen.ts';
import type { Kurvenpunkt } from './auswahl.ts';
import { allesWeich, punkteLoeschen } from './bearbeiten.ts';

const KF: KfKarte = {
  scale: [
    { t: 1, v: 1 },
    { t: 2, v: 2 },
    { t: 3, v: 1 },
  ],
  posX: [{ t: 2, v: 0 }],
};
const scale = (i: number): Kurvenpunkt => ({ feld: 'scale', i, t: i + 1 });
const posX: Kurvenpunkt = { feld: 'posX', i: 0, t: 2 };

test('every segment of the given properties becomes soft', () => {
  const { kf, abschnitte } = allesWeich(KF, ['scale', 'posX']);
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
