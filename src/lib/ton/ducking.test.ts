import { expect, test } from 'vitest';
import { clipTeilen } from '../clip/schneiden.ts';
import type { Clip, Medium, Spur } from '../projekt/typen.ts';
import { duckFaktor, duckFenster, type Sprechfenster } from './ducking.ts';

test('the volume falls before somebody speaks and comes back afterwards', () => {
  const fenster: Sprechfenster[] = [[2, 5]];
  const bei = (u: number) => Math.round(duckFaktor(fenster, u) * 1000) / 1000;
  expect([0, 1.82, 1.91, 2, 4, 5, 5.09, 5.18, 9].map(bei)).toEqual([
    1, 1, 0.64, 0.28, 0.28, 0.28, 0.64, 1, 1,
  ]);
});

test('a cut is not heard: music stays down under speech, and comes back as it would have', () => {
  const tracks = [{ id: 'musik' }, { id: 'sprache' }] as Spur[];
  const assets = { a: { hasAudio: true } as Medium };
  const ton = (trackId: string, start: number, out: number) =>
    ({ id: trackId, trackId, assetId: 'a', start, in: 0, out, speed: 1 }) as Clip;
  const musik = { ...ton('musik', 1, 10), ducking: true };
  const clips = [musik, ton('sprache', 3, 4)];
  const ganz = duckFenster({ tracks, assets, clips }, musik);
  for (const schnitt of [2.9, 3.01, 5, 6.98, 7.1]) {
    const { links, rechts } = clipTeilen(musik, schnitt, 'rechts');
    for (const [teil, zeit] of [links, rechts].flatMap((teil) =>
      [-0.1, 0, 0.1].map((t) => [teil, schnitt + t] as const),
    ))
      expect(duckFaktor(duckFenster({ tracks, assets, clips }, teil), zeit - teil.start)).toBeCloseTo(
        duckFaktor(ganz, zeit - musik.start),
      );
  }
});
