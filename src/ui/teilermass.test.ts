/*
 * Drags dividers from one set of starting sizes through `teilermass` and checks the size that
 * comes out, at the bounds too.
 */
import { expect, test } from 'vitest';
import { type Teilbereich, teilermass } from './teilermass.ts';

const WERKBANK = { lib: 400, insp: 340, tl: 300, breite: 1600, hoehe: 900 };

// The numbers are dx, dy, the workbench's width and the expected size. At width 400 half is 200,
// less than the minimum, so 220 wins.
test.each<[string, Teilbereich, number, number, number, number]>([
  ['the library follows the pointer', 'lib', 50.4, 0, 1600, 450],
  ['the library stops at 220', 'lib', -900, 0, 1600, 220],
  ['the library stops at half the workbench', 'lib', 900, 0, 1600, 800],
  ['in a narrow workbench the library keeps its 220', 'lib', 0, 0, 400, 220],
  ['the inspector grows to the left', 'insp', -60, 0, 1600, 400],
  ['the inspector stops at 240', 'insp', 900, 0, 1600, 240],
  ['the timeline grows upwards', 'tl', 0, -50, 1600, 350],
  ['the timeline leaves 220 above itself', 'tl', 0, -900, 1600, 680],
  ['the timeline stops at 180', 'tl', 0, 900, 1600, 180],
])('%s', (_name, bereich, dx, dy, breite, mass) => {
  expect(teilermass(bereich, { ...WERKBANK, breite }, dx, dy)).toBe(mass);
});
