/*
 * Checks both ways between numbers and German text, typed input as well as display.
 */
import { expect, test } from 'vitest';
import { zahlLesen, zahlText } from './zahl.ts';

// In "1.920" three digits follow the point, so it groups thousands; the leading 0 keeps "0.125" a
// decimal.
test.each([
  ['1920', 1920],
  ['1.920', 1920],
  ['1.920,5', 1920.5],
  ['0.125', 0.125],
  ['12,5 %', 12.5],
  ['−18,0 %', -18],
  ['-3', -3],
  ['+30.5', 30.5],
  [',5', 0.5],
  ['', null],
  ['%', null],
  ['1,2,3', null],
])('the typed text "%s" means %s', (text, zahl) => {
  expect(zahlLesen(text)).toBe(zahl);
});

test.each([
  [-18, 1, false, '−18,0'],
  [30.5, 1, true, '+30,5'],
  [-0.04, 1, true, '0,0'],
  [1920, 0, false, '1920'],
])('%s reads "%s" with %s decimals', (wert, stellen, mitPlus, text) => {
  expect(zahlText(wert, stellen, mitPlus)).toBe(text);
});
