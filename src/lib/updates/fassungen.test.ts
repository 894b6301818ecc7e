/*
 * Only the sign of a comparison is checked. With every field counted, "5.4.0-beta.1" reads as 5,
 * 4, 0, 0, 1 and beats "5.4.0".
 */
import { expect, test } from 'vitest';
import { vergleicheFassungen } from './fassungen.ts';

test.each([
  ['1.10.0', '1.9.0', 3, 1],
  ['v2.3', '2.3.0', 3, 0],
  ['5.4.0-beta.1', '5.4.0', 3, 0],
  ['5.4.0-beta.1', '5.4.0', Number.POSITIVE_INFINITY, 1],
  ['2.4', '2.3.9', 3, 1],
  ['', '0.0.1', 3, -1],
  ['neu', '0', 3, 0],
])('version %s against %s', (a, b, felder, erwartet) => {
  expect(Math.sign(vergleicheFassungen(a, b, felder))).toBe(erwartet);
});
