/*
 * Checks that looking up a clip by id gives that very object or undefined.
 */
import { expect, test } from 'vitest';
import { textClip } from './bauen.ts';
import { clipMitId } from './finden.ts';

test('a clip is found wherever it has gone, and no other in its place', () => {
  const a = textClip({ trackId: 'v1', start: 0 });
  const b = textClip({ trackId: 'v1', start: 4 });
  const c = textClip({ trackId: 'v1', start: 8 });
  expect(clipMitId([a, b, c], b.id)).toBe(b);
  expect(clipMitId([b, a], b.id)).toBe(b);
  expect(clipMitId([a, c], b.id)).toBeUndefined();
  expect(clipMitId([], b.id)).toBeUndefined();
  // The failed searches before this left -1 as the remembered place.
  expect(clipMitId([a, b], b.id)).toBe(b);
});
