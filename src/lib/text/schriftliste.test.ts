/*
 * Checks that names in a font setting come out in double quotes with their apostrophes and commas
 * kept, while serif stays bare.
 */
import { expect, it } from 'vitest';
import { schriftfamilien } from './schriftliste.ts';

it.each([
  ["D'Nealian", `"D'Nealian"`],
  ["Rock 'n' Roll", `"Rock 'n' Roll"`],
  ["'My Font', serif", '"My Font", serif'],
  [`"D'Nealian", 'A, B'`, `"D'Nealian", "A, B"`],
  ['Inter opsz,wght', '"Inter opsz,wght", "Inter opsz", "wght"'],
])('reads the font setting %s', (angabe, familien) => {
  expect(schriftfamilien(angabe)).toBe(familien);
});
