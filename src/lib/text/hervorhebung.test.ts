/*
 * Checks which spoken word counts as current at a given time, and when the words no longer fit the
 * title.
 */
import { expect, it } from 'vitest';
import { hervorBrauchbar, hervorIndex } from './hervorhebung.ts';

const worte = [
  { text: 'Da', von: 0.1, bis: 0.5 },
  { text: 'ist', von: 0.6, bis: 1 },
  { text: 'er', von: 1.2, bis: 1.5 },
];

// The last word ends at 1.5 and lingers for 0.25 seconds, so 1.75 is already outside.
it.each([
  [0, -1],
  [0.1, 0],
  [0.55, 0],
  [1.1, 1],
  [1.7, 2],
  [1.75, -1],
])('at %d s the word %d is the current one', (zeit, wort) => {
  expect(hervorIndex({ worte }, zeit)).toBe(wort);
});

it('follows no words when the text was changed since', () => {
  expect(hervorBrauchbar({ worte, content: ' Da ist\ner' })).toBe(true);
  expect(hervorBrauchbar({ worte, content: 'Da ist er ja' })).toBe(false);
});
