import { expect, test } from 'vitest';
import { duckFaktor, type Sprechfenster } from './ducking.ts';

test('the volume falls before somebody speaks and comes back afterwards', () => {
  const fenster: Sprechfenster[] = [[2, 5]];
  const bei = (u: number) => Math.round(duckFaktor(fenster, u) * 1000) / 1000;
  expect([0, 1.82, 1.91, 2, 4, 5, 5.09, 5.18, 9].map(bei)).toEqual([
    1, 1, 0.64, 0.28, 0.28, 0.28, 0.64, 1, 1,
  ]);
});
