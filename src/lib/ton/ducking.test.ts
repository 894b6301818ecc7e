/*
 * Checks how far music is lowered under speech, from the windows in which somebody speaks to the
 * factor at a moment. Windows count in seconds of the music clip, so project times are shifted by
 * its start before they are compared. The shared fixtures put music and speech on separate tracks,
 * since a clip never ducks for its own track.
 */
import { expect, test } from 'vitest';
import { clipStueck } from '../clip/stuecke.ts';
import type { Clip, Medium, Spur } from '../projekt/typen.ts';
import { duckFaktor, duckFenster, type Sprechfenster } from './ducking.ts';

test('the volume falls before somebody speaks and comes back afterwards', () => {
  const fenster: Sprechfenster[] = [[2, 5]];
  const bei = (u: number) => Math.round(duckFaktor(fenster, u) * 1000) / 1000;
  // Halfway down the ramp of 0.18 seconds, at 1.91, half of the drop of 0.72 is reached: 1 - 0.36
  // = 0.64.
  expect([0, 1.82, 1.91, 2, 4, 5, 5.09, 5.18, 9].map(bei)).toEqual([
    1, 1, 0.64, 0.28, 0.28, 0.28, 0.64, 1, 1,
  ]);
});

const tracks = ['musik', 'sprache'].map((id) => ({ id, muted: false })) as Spur[];
/**
 * The limit is -38 decibels: -34 passes and -41 doesn't, but volume 2 adds about 6 and lifts the
 * room to -35. Without a measured level, `a` counts as loud.
 */
const assets = {
  a: { hasAudio: true },
  stimme: { hasAudio: true, pegel: { laut: -34, leise: -60 } },
  raum: { hasAudio: true, pegel: { laut: -41, leise: -45 } },
} as unknown as Record<string, Medium>;
const ton = (trackId: string, start: number, out: number, mehr: Partial<Clip> = {}) =>
  ({
    ...{ id: trackId, type: 'media', trackId, assetId: 'a', start, in: 0, out, speed: 1, volume: 1 },
    ...mehr,
  }) as Clip;
const musik = { ...ton('musik', 1, 10), ducking: true };

test.each<[string, Partial<Clip>, Partial<Spur>, boolean]>([
  ['a soft voice', { assetId: 'stimme' }, {}, true],
  ['an empty room', { assetId: 'raum' }, {}, false],
  ['a room made louder', { assetId: 'raum', volume: 2 }, {}, true],
  ['a voice turned down to nothing', { volume: 0 }, {}, false],
  [
    'a voice that comes up',
    {
      volume: 0,
      kf: {
        volume: [
          { t: 0, v: 0 },
          { t: 2, v: 1 },
        ],
      },
    },
    {},
    true,
  ],
  ['a voice that nobody hears beside a solo', {}, { solo: true }, false],
])('music makes room only for what one hears: %s', (_, mehr, musikspur, leiser) => {
  const clips = [musik, ton('sprache', 3, 4, mehr)];
  const spuren = tracks.map((spur) => (spur.id === 'musik' ? { ...spur, ...musikspur } : spur));
  // Speech from 3 to 7 in the project is 2 to 6 for music that starts at 1.
  expect(duckFenster({ tracks: spuren, assets, clips }, musik)).toEqual(leiser ? [[2, 6]] : []);
});

test('a cut is not heard: music stays down under speech, and comes back as it would have', () => {
  const clips = [musik, ton('sprache', 3, 4)];
  const ganz = duckFenster({ tracks, assets, clips }, musik);
  // These cuts fall into the fall, just after the start, the middle, just before the end, and the
  // return of the volume.
  for (const schnitt of [2.9, 3.01, 5, 6.98, 7.1]) {
    const teile = [clipStueck(musik, 0, schnitt - musik.start), clipStueck(musik, schnitt - musik.start)];
    // Both parts are also asked a little beyond the cut, which only agrees while windows may reach
    // past a clip's edges.
    for (const [teil, zeit] of teile.flatMap((teil) =>
      [-0.1, 0, 0.1].map((t) => [teil, schnitt + t] as const),
    ))
      expect(duckFaktor(duckFenster({ tracks, assets, clips }, teil), zeit - teil.start)).toBeCloseTo(
        duckFaktor(ganz, zeit - musik.start),
      );
  }
});
