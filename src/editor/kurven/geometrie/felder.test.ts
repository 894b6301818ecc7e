/*
 * Checks value texts at their edges: 0.0009 is under the 0.001 limit and reads as centred, and
 * -0.04 loses its minus sign.
 */
import { expect, test } from 'vitest';
import { kurvenWertText } from './felder.ts';

test.each([
  ['scale', 1.234, '123 %'],
  ['posX', 0.0009, 'mittig'],
  ['posY', -0.1234, '-12.3 %'],
  ['rotation', -0.04, '0.0°'],
  ['ankerX', 0, 'Mitte'],
  ['ankerY', 0.25, '25.0 % vom Bild'],
] as const)('%s %d reads "%s"', (feld, wert, text) => {
  expect(kurvenWertText(feld, wert)).toBe(text);
});
