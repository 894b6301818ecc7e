/*
 * Checks what a track shows at a given time: which clips lie under the playhead and in what order,
 * how overlapping clips spread over layers, and when a transition replaces its two clips. The
 * helpers build clips from their start and end on track v1 and transitions from two clip ids, so
 * that the expected results can be written as short strings of ids.
 */
import { describe, expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip, Uebergang } from '../projekt/typen.ts';
import { geltendeUebergaenge, spurbild, uebergangsstand, uebergangUnterKopf } from './uebergang.ts';
import { clipsUnterKopf, ebenen } from './unterkopf.ts';

/**
 * `felder` may override any default, such as the track, but `id` comes last so that the tests can
 * rely on it.
 */
const clip = (id: string, start: number, ende: number, felder: Partial<Clip> = {}) => ({
  ...neuerClip({ type: 'media', trackId: 'v1', start, out: ende - start, label: '', color: '', ...felder }),
  id,
});
const blende = (aClipId: string, bClipId: string, duration = 1): Uebergang => ({
  id: `${aClipId}${bClipId}`,
  trackId: 'v1',
  aClipId,
  bClipId,
  type: 'fade',
  duration,
});
const ids = (clips: readonly Clip[]) => clips.map(({ id }) => id).join('');

describe('clips under the playhead', () => {
  const clips = [clip('c', 2, 8), clip('a', 0, 10), clip('aus', 0, 10, { disabled: true }), clip('b', 2, 4)];

  test('are drawn in order of start', () => {
    // "c" and "b" both start at 2 and keep their order in the list; the disabled clip is left out.
    expect(ids(clipsUnterKopf({ clips }, 'v1', 3))).toBe('acb');
    expect(clipsUnterKopf({ clips }, 'v2', 3)).toEqual([]);
  });

  test('a clip that ends there is gone, one that begins there is there', () => {
    expect(ids(clipsUnterKopf({ clips }, 'v1', 4))).toBe('ac');
    // A time just short of the start at 2 already counts as having reached it, so tiny rounding
    // errors leave no gap.
    expect(ids(clipsUnterKopf({ clips }, 'v1', 1.99995))).toBe('acb');
  });
});

test('laid over each other, layers give the drawing order', () => {
  // The third would find room beside the first, but there it would lie below the second, which it covers.
  expect(ebenen([clip('c', 5, 8), clip('a', 0, 4), clip('b', 3, 10), clip('d', 10, 12)]).map(ids)).toEqual([
    'ad',
    'b',
    'c',
  ]);
});

describe('a transition counts', () => {
  const a = clip('a', 0, 5);
  const b = clip('b', 5, 10);
  test.each([
    { fall: 'while its clips touch', clips: [a, b], gilt: true },
    {
      fall: 'on the track that both were moved to',
      clips: [a, b].map((c) => ({ ...c, trackId: 'v3' })),
      gilt: true,
    },
    { fall: 'not on two tracks', clips: [a, { ...b, trackId: 'v3' }], gilt: false },
    { fall: 'not with a frame between them', clips: [a, { ...b, start: 5.04 }], gilt: false },
    { fall: 'not while they overlap', clips: [a, { ...b, start: 4 }], gilt: false },
    { fall: 'not with a clip switched off', clips: [a, { ...b, disabled: true }], gilt: false },
    { fall: 'not without one of them', clips: [a], gilt: false },
  ])('$fall', ({ clips, gilt }) => {
    const geltende = geltendeUebergaenge({ clips, transitions: [blende('a', 'b')] });
    // The track is that of the clips: `blende` says v1 throughout, yet clips moved to v3 give v3.
    expect(geltende.map(({ spurId }) => spurId)).toEqual(gilt ? [clips[0]!.trackId] : []);
  });
});

test('a transition fills the time before the cut and never more than its clips', () => {
  const transitions = [blende('a', 'b', 1), blende('b', 'c', 3)];
  const projekt = { clips: [clip('a', 0, 5), clip('b', 5, 10), clip('c', 10, 11)], transitions };
  const stand = (zeit: number) => {
    const laufend = uebergangUnterKopf(projekt, 'v1', zeit);
    return laufend ? uebergangsstand(laufend, zeit) : undefined;
  };
  // The cut at 5 still belongs to the transition, which is complete there; one second long, it
  // begins at 4.
  expect([3.9, 4, 4.5, 5, 5.1].map(stand)).toEqual([undefined, 0, 0.5, 1, undefined]);
  // Three seconds are asked for, but "c" lasts only one. Halfway at 9.55 with the cut at 10 means
  // that the transition begins at 9.1 and is cut down to 0.9 seconds.
  expect(stand(9.55)).toBeCloseTo(0.5);
});

test('a transition stands in the place of its clips, below what covers them', () => {
  const clips = [clip('unten', 0, 20), clip('a', 1, 5), clip('b', 5, 10), clip('oben', 4, 6)];
  const projekt = { clips, transitions: [blende('a', 'b')] };
  const teile = (zeit: number) =>
    spurbild(projekt, 'v1', zeit).map((teil) => (teil.art === 'clip' ? teil.clip.id : 'blende'));
  expect(teile(4.5)).toEqual(['unten', 'blende', 'oben']);
  // Once the transition is over, the order of start counts again: "b" starts at 5, after "oben" at
  // 4, and is drawn above it.
  expect(teile(5.5)).toEqual(['unten', 'oben', 'b']);
});
