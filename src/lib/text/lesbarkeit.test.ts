/*
 * Checks the contrast and the carrier found for a title, from the computed ratio through to the
 * worded verdict.
 */
import { expect, it } from 'vitest';
import { lesbarkeit, lesbarkeitText } from './lesbarkeit.ts';

const weiss = { color: '#ffffff' };

// The rows sit around the limits: opacity 0.49 is below 0.5, 6 / 100 just reaches the outline
// share of 0.06, and 10 / 170 ≈ 0.059 misses it.
it.each([
  [{ ...weiss, box: true, boxOpacity: 0.72 }, 9.3, 'balken'],
  [{ ...weiss, box: true, boxOpacity: 1, boxColor: '#ff2d55' }, 3.6, 'balken'],
  [{ ...weiss, box: true, boxOpacity: 0.49 }, 1, 'nichts'],
  [{ ...weiss, size: 100, outlineWidth: 6, outlineColor: '000' }, 21, 'kontur'],
  [{ ...weiss, size: 170, outlineWidth: 10 }, 1, 'nichts'],
])('judges a title by what lies behind its letters: %o', (stil, wert, traeger) => {
  const befund = lesbarkeit(stil);
  expect(befund.wert).toBeCloseTo(wert, 1);
  expect(befund.traeger).toBe(traeger);
});

it('never calls white on white legible', () => {
  const befund = lesbarkeit({ ...weiss, box: true, boxOpacity: 1, boxColor: '#fff' });
  expect(lesbarkeitText(befund)).toContain('Schlecht lesbar');
});
