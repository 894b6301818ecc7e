/*
 * Checks the version comparison, the filter and the uniqueness of names, the first two mostly with
 * small groups of its own, so that new handbook texts can't upset them.
 */
import { expect, test } from 'vitest';
import { ANLEITUNGEN, anleitungFiltern, istNeu, neuesteFassung } from './anleitungen.ts';

const eintrag = (titel: string, neu?: string) => ({
  titel,
  text: `Etwas über ${titel}.`,
  ...(neu && { neu }),
});
/**
 * Compared as text, 4.9 would beat 4.10; compared by its numbers, 4.10 wins because 10 is more
 * than 9.
 */
const GRUPPEN = [
  { gruppe: 'Schneiden', eintraege: [eintrag('Teilen', '4.9'), eintrag('Marker')] },
  { gruppe: 'Export', eintraege: [eintrag('XML', '4.10'), eintrag('Ton', '4.5.1')] },
];
const titel = (gruppen: typeof GRUPPEN | ReturnType<typeof anleitungFiltern>) =>
  gruppen.flatMap(({ eintraege }) => eintraege.map((einer) => einer.titel));

test('the newest version is found by its numbers, and only its entries are new', () => {
  expect(neuesteFassung(GRUPPEN)).toBe('4.10');
  expect(titel(anleitungFiltern('', true, GRUPPEN))).toEqual(['XML']);
  expect(istNeu({ titel: 'Alt', text: '' }, '')).toBe(false);
});

// Outer blanks and case don't matter, a group name finds all its entries, and several words must
// all occur, in whatever order.
test.each([
  [' xml ', ['XML']],
  ['schneiden', ['Teilen', 'Marker']],
  ['marker schneiden', ['Marker']],
  ['gibt es nicht', []],
])('a search for "%s" looks at groups, titles and texts', (suche, gefunden) => {
  expect(titel(anleitungFiltern(suche, false, GRUPPEN))).toEqual(gefunden);
});

// The page uses these names as React keys. Titles need to differ only within their own group,
// because each group renders its own list.
test('every explanation can be told apart on the page', () => {
  expect(new Set(ANLEITUNGEN.map(({ gruppe }) => gruppe)).size).toBe(ANLEITUNGEN.length);
  for (const { eintraege } of ANLEITUNGEN)
    expect(new Set(eintraege.map((einer) => einer.titel)).size).toBe(eintraege.length);
});
