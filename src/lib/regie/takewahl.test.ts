/*
 * Checks how flaws of speech are found in a take, how takes are scored and ranked, and how those
 * that say the same are put into one group. The takes are made from plain text, with 30 seconds of
 * length and evenly spaced words unless a test sets something else.
 */
import { describe, expect, test } from 'vitest';
import {
  abbrueche,
  abschnitteBilden,
  gruppenBilden,
  neuansaetze,
  type Take,
  takeBewerten,
  takesBewerten,
} from './takewahl.ts';

/**
 * Words begin every half second and last 0.4 s. Empty text needs its own case, since splitting it
 * would give one empty word.
 */
const worte = (text: string) =>
  text ? text.split(' ').map((wort, i) => ({ text: wort, von: i / 2, bis: i / 2 + 0.4 })) : [];
const take = (name: string, text: string, felder: Partial<Take> = {}): Take => ({
  assetId: name,
  name,
  dauer: 30,
  woerter: worte(text),
  ...felder,
});

// Case and punctuation don't hide a repetition, but the text comes back as it was first spoken.
// "er er" is not taken for a new start.
test.each([
  ['ich ich will', ['ich']],
  ['er er sagt', []],
  ['das ist das ist gut', ['das ist']],
  ['gut, Gut! so', ['gut,']],
])('»%s« starts again at %j', (text, stellen) => {
  expect(neuansaetze(worte(text)).map((stelle) => stelle.text)).toEqual(stellen);
});

// A hyphen isn't needed for a broken-off word. Whole words such as "ab" or "ein" don't count,
// although the next word begins with them.
test.each([
  ['Produk- Produkt', 1],
  ['Pro Produkt', 1],
  ['ab abends', 0],
  ['Produkt Produkte', 0],
  ['ein einfacher Trick', 0],
])('»%s« holds %i broken-off words', (text, anzahl) => {
  expect(abbrueche(worte(text))).toHaveLength(anzahl);
});

describe('a take', () => {
  test('is judged by what was measured alone', () => {
    const ohne = takeBewerten({ assetId: 'a', name: 'a', dauer: 5 });
    expect(ohne).toMatchObject({ punkte: 0, befunde: [], maengel: [] });
    expect(ohne.unbekannt).toHaveLength(3);
    // The rate goes by the length of the take, not by the time of its words: 2 in 30 s are 4 a
    // minute.
    expect(takeBewerten(take('a', 'Ähm das ist hmm gut.')).befunde).toContain(
      '2 Füllwörter (4,0 je Minute).',
    );
    expect(takeBewerten(take('a', '', { lufs: -35, bereich: 18 }))).toMatchObject({
      punkte: 45,
      befunde: ['Ton leise aufgenommen und ungleichmäßig im Pegel (18 LU).'],
    });
    expect(takeBewerten(take('a', '', { lufs: null })).unbekannt).toContain(
      'Diese Aufnahme hat keine Tonspur.',
    );
  });

  test('without a flaw goes before a better one that has one', () => {
    // Comes first in the input and has the higher score, so only the rule about flaws can put it
    // second.
    const kaputt = take('kaputt', 'Das ist gut.', { lufs: -20, spitze: 0 });
    const heil = take('heil', 'ähm das ist gut', { lufs: -35 });
    const urteile = takesBewerten([kaputt, heil]);
    expect(urteile.map(({ name, gewaehlt, gleichauf }) => [name, gewaehlt, gleichauf])).toEqual([
      ['heil', true, false],
      ['kaputt', false, false],
    ]);
    expect(urteile[0]!.punkte).toBeLessThan(urteile[1]!.punkte);
  });

  test('that is nearly as good is left to the user', () => {
    const [gruppe] = abschnitteBilden([take('a', 'Unser Konto spart.'), take('b', 'Unser Konto spart.')]);
    expect(gruppe!.satz).toBe(
      'Vorgeschlagen ist „a", aber „b" liegt praktisch gleichauf. Welcher davon besser WIRKT, misst VELMO nicht — das entscheidest du.',
    );
  });
});

test('takes that share half of their words are one statement; those without words stand alone', () => {
  // "a" and "b" share 2 words, which is half of the 4 in "b" but not of the 5 in "a": the shorter
  // text decides. "c" and "d" stay apart, so having nothing to compare doesn't make two takes
  // alike.
  const gruppen = gruppenBilden([
    take('a', 'Katze Hund Maus Vogel Fisch'),
    take('b', 'Katze Hund Auto Boot'),
    take('c', 'ähm und so'),
    take('d', ''),
  ]);
  expect(gruppen.map((gruppe) => gruppe.map(({ name }) => name))).toEqual([['a', 'b'], ['c'], ['d']]);
});
