/*
 * Checks that simplifying a line drops points and still keeps the remaining line within the
 * tolerance of the given ones.
 */
import { expect, test } from 'vitest';
import { vereinfacht } from './linienzug.ts';

test('a slow curve keeps as many points as it needs', () => {
  // From point to point it hardly bends, over its whole length it does.
  const bogen = Array.from({ length: 601 }, (_, x) => [x, 0.0005 * x * x] as const);
  const wenige = vereinfacht(bogen, 0.01);
  expect(wenige.length).toBeLessThan(200);
  for (const [x, y] of bogen) {
    // For x = 0 the search finds index 0; raising it to 1 leaves a point before it to interpolate
    // from.
    const nach = Math.max(
      1,
      wenige.findIndex((punkt) => punkt[0] >= x),
    );
    const [[x1, y1], [x2, y2]] = [wenige[nach - 1]!, wenige[nach]!];
    expect(Math.abs(y1 + ((y2 - y1) * (x - x1)) / (x2 - x1) - y)).toBeLessThanOrEqual(0.01 + 1e-9);
  }
  expect(
    vereinfacht(
      [
        [0, 1],
        [1, 2],
        [2, 3],
      ],
      0.01,
    ),
  ).toEqual([
    [0, 1],
    [2, 3],
  ]);
});
