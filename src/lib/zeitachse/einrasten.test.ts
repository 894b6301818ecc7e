/*
 * Pins down snapping by going from a single time, through a clip whose two edges compete, to the
 * list of targets that a whole project offers. The first two tests pass bare numbers, and the last
 * builds a small project whose expected times follow from speed and frame rate.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { einrasten, kantenEinrasten, rastPunkte } from './einrasten.ts';

// Reach is 8 px divided by the zoom: 0.08 s at 100, 1.33 s at 6. A playhead at 50 is too far off
// to take part.
test.each([
  ['a target exactly 8 px away does not hold', { zeit: 9.92, zoom: 100, kopf: 50, punkte: [10] }, null],
  ['one just within does', { zeit: 9.93, zoom: 100, kopf: 50, punkte: [10] }, 10],
  ['at equal distance the playhead wins', { zeit: 9, zoom: 6, kopf: 10, punkte: [8] }, 10],
  ['at equal distance the earlier target wins', { zeit: 9, zoom: 10, kopf: 50, punkte: [9.5, 8.5] }, 9.5],
  ['the nearest wins', { zeit: 9, zoom: 10, kopf: 50, punkte: [9.5, 8.9] }, 8.9],
])('%s', (_, { zeit, zoom, kopf, punkte }, hit) => {
  expect(einrasten(zeit, punkte, kopf, zoom)).toEqual({ t: hit ?? zeit, hit });
});

// In the last row the end at 4 would meet 3.95, but the start would then lie at -0.05, so nothing
// moves.
test.each([
  ['its start, where both find a target', { zeit: 3.05, punkte: [3, 7] }, { t: 3, hit: 3 }],
  ['its end, where only that does', { zeit: 3.05, punkte: [7] }, { t: 3, hit: 7 }],
  ['neither, where it would begin before the film', { zeit: 0, punkte: [3.95] }, { t: 0, hit: null }],
])('a clip of 4 s snaps with %s', (_, { zeit, punkte }, rastung) => {
  const rasten = (wann: number) => einrasten(wann, punkte, 50, 60);
  expect(kantenEinrasten(zeit, [0, 4], rasten)).toEqual(rastung);
});

test('what the hand holds is no target, but a trimmed clip still offers its beats; markers and beats lie on frames', () => {
  const clip = (id: string, start: number) => ({
    ...neuerClip({ type: 'media', assetId: 'musik', trackId: 'a1', start, out: 4, label: '', color: '' }),
    id,
    speed: 2,
  });
  const projekt = {
    clips: [clip('a', 0), clip('b', 10)],
    assets: { musik: medium('musik', 'audio', { beats: [1, 3, 9] }) },
    markers: [{ id: 'm', time: 7.01, label: '', color: '' }],
    settings: { width: 1920, height: 1080, fps: 30, sampleRate: 48000 },
  };
  // At speed 2, beats 1 and 3 are heard 0.5 and 1.5 s after the start, while 9 lies beyond `out`.
  // 7.01 rounds to frame 210, at 7 s.
  expect(rastPunkte(projekt)).toEqual([0, 0, 2, 0.5, 1.5, 10, 12, 10.5, 11.5, 7]);
  expect(rastPunkte(projekt, { clips: new Set(['b']) })).toEqual([0, 0, 2, 0.5, 1.5, 7]);
  expect(rastPunkte(projekt, { clips: new Set(['b']), nurKanten: true })).toEqual([
    0, 0, 2, 0.5, 1.5, 10.5, 11.5, 7,
  ]);
});
