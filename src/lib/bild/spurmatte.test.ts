/*
 * Checks on three handmade video tracks which clip is taken as the matte of another, asking for a
 * single clip and for the whole picture at one time. The cases vary time, switched-off clips,
 * hidden tracks and the kind of matte.
 */
import { expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip, Spur } from '../projekt/typen.ts';
import { matteClips, matteFuer } from './spurmatte.ts';

const spur = (id: string, index: number) => ({ id, index, kind: 'video' }) as Spur;
/**
 * Listed out of order on purpose: by list position the track after "oben" would be "unten", whose
 * clip would then cut in the last test.
 */
const tracks = [spur('oben', 2), spur('unten', 0), spur('mitte', 1)];
const clip = (
  id: string,
  trackId: string,
  start: number,
  ende: number,
  felder: Partial<Clip> = {},
): Clip => ({
  ...neuerClip({ type: 'media', trackId, start, out: ende - start, label: '', color: '' }),
  ...felder,
  id,
});

test('the clip on the next track above cuts, while it is there and switched on', () => {
  const bild = clip('bild', 'unten', 0, 10, { spurmatte: 'luma' });
  const aus = clip('aus', 'mitte', 0, 10, { disabled: true });
  // "titel" lasts the whole time but lies two tracks up, so it never steps in at 1 or 4, where
  // "matte" is absent; its end at 4 no longer counts.
  const clips = [bild, aus, clip('matte', 'mitte', 2, 4), clip('titel', 'oben', 0, 10)];
  expect([1, 2, 3.9, 4].map((zeit) => matteFuer({ clips, tracks }, bild, zeit)?.id)).toEqual([
    undefined,
    'matte',
    'matte',
    undefined,
  ]);
  expect([...matteClips({ clips, tracks }, 3)]).toEqual(['matte']);
  expect([...matteClips({ clips, tracks }, 5)]).toEqual([]);
});

test('what is cut out on a hidden track lets its title show; a hidden title still cuts', () => {
  const clips = [clip('film', 'unten', 0, 5, { spurmatte: 'alpha' }), clip('titel', 'mitte', 0, 5)];
  const matten = (verborgen: string) =>
    matteClips({ clips, tracks: tracks.map((eine) => ({ ...eine, hidden: eine.id === verborgen })) }, 1);
  expect([...matten('unten')]).toEqual([]);
  // The search for the track above ignores its hidden flag.
  expect([...matten('mitte')]).toEqual(['titel']);
});

test('on the top track, and with a kind from a newer version, a clip shows whole', () => {
  const clips = [
    clip('o', 'oben', 0, 5, { spurmatte: 'alpha' }),
    clip('u', 'unten', 0, 5, { spurmatte: 'neu' }),
  ];
  // "neu" is unknown, so the search ends before "m" above it is looked at.
  expect(
    clips.map((einer) => matteFuer({ clips: [...clips, clip('m', 'mitte', 0, 5)], tracks }, einer, 1)),
  ).toEqual([null, null]);
});
