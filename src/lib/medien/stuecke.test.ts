/*
 * Checks what stays of a clip when pauses and fillers are cut out: pauses alone, cuts alone, then
 * both together. Results are compared exactly, which works because the cut edges are rounded to
 * milliseconds.
 */
import { expect, it } from 'vitest';
import { bereicheOhne, stueckeAusStille, stueckeOhnePausen } from './stuecke.ts';

const pause = (start: number, ende: number | null) => ({ start, ende });
const stueck = (von: number, bis: number) => ({ von, bis });

// With 0.12 s of air, the pause from 12 to 12.24 shrinks to nothing and cuts nothing. In the last
// case the gaps run from 10.22 to 13.88 and from 14.12 to 15.88; the rests of 0.22 and 0.24 s are
// below 0.25 and go.
it.each([
  ['a pause leaves air on both sides', [pause(12, 14)], [stueck(10, 12.12), stueck(13.88, 20)]],
  ['no pause keeps the whole clip', [], [stueck(10, 20)]],
  ['a pause without an end runs to the clip’s', [pause(15, null)], [stueck(10, 15.12)]],
  ['a pause over the whole clip leaves nothing', [pause(0, null)], []],
  ['pauses beside the clip don’t count', [pause(8, 10), pause(20, 22)], [stueck(10, 20)]],
  ['a pause no longer than its air stays', [pause(12, 12.24)], [stueck(10, 20)]],
  ['a pause that reaches into the clip takes its start', [pause(8, 11)], [stueck(10.88, 20)]],
  ['short rests between pauses go too', [pause(14, 16), pause(10.1, 14)], [stueck(15.88, 20)]],
])('%s', (_name, pausen, bleibt) => {
  expect(stueckeAusStille(pausen, 10, 20)).toEqual(bleibt);
});

// Each cut is widened by 0.02 s a side, so one from 0.05 leaves 0.03 s before it, less than the
// 0.12 s a rest needs.
it.each([
  ['in the middle', stueck(2, 2.3), [stueck(0, 1.98), stueck(2.32, 10)]],
  ['near the start leaves no tiny rest', stueck(0.05, 0.3), [stueck(0.32, 10)]],
  ['beside it changes nothing', stueck(10.02, 11), [stueck(0, 10)]],
  ['over all of it leaves nothing', stueck(0, 10), []],
])('a cut %s', (_name, schnitt, bleibt) => {
  expect(bereicheOhne([stueck(0, 10)], [schnitt])).toEqual(bleibt);
});

// Next to a pause a rest must be longer than 0.3 + 0.06 s. The first filler leaves 0.28 s on both
// sides and both go; the second leaves 0.48 s after it, which stays.
it.each([
  ['between two pauses leaves no flash of silence', 3.5, 3.9, [stueck(0, 2.3), stueck(4.7, 10)]],
  ['beside a word takes only the air', 3.5, 3.7, [stueck(0, 2.3), stueck(3.72, 4.2), stueck(4.7, 10)]],
  [
    'in the middle of speech takes nothing else',
    6,
    6.4,
    [stueck(0, 2.3), stueck(3.2, 4.2), stueck(4.7, 5.98), stueck(6.42, 10)],
  ],
])('a filler %s', (_name, von, bis, bleibt) => {
  const pausen = [pause(2.3, 3.2), pause(4.2, 4.7)];
  expect(stueckeOhnePausen(stueck(0, 10), pausen, [stueck(von, bis)], 0.3)).toEqual(bleibt);
});
