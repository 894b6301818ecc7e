/*
 * Checks the text of lengths and the name search. 59.7 is rounded before it is split, so it never
 * reads 0:60.
 */
import { expect, test } from 'vitest';
import { minSek, passtZurSuche } from './text.ts';

test.each([
  [59.7, '1:00'],
  [3725, '62:05'],
  [0, '0:00'],
])('%d seconds read %s', (sekunden, text) => {
  expect(minSek(sekunden)).toBe(text);
});

test('a search finds names however the system writes their umlauts', () => {
  // The name holds U and a combining diaeresis, which normalising joins.
  expect(passtZurSuche('U\u0308bergang Bergsee.mp4', 'übergang')).toBe(true);
  expect(passtZurSuche('Hütte.jpg', 'hutte')).toBe(false);
});
