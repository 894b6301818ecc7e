/*
 * Puts wishes in everyday German through the lookup and matches only the start of each answer, so
 * the rest of a sentence can be reworded without touching the table.
 */
import { expect, test } from 'vitest';
import { wunschortFinden } from './wunschorte.ts';

test.each([
  ['Nimm den Satz mit sieben Stunden raus', /^Einen Satz nimmst du/],
  ['Schreib Thermobecher statt Becher', /^Untertitel änderst du/],
  ['Mach Musik drunter', /^Musik kommt im Schnitt dazu/],
  ['Bitte einen anderen Einstieg', /^Andere Einstiege/],
  ['Ich will einen anderen Anfang', /^Andere Einstiege/],
  ['Das „Moment" muss weg', /^Einen Satz nimmst du/],
  ['Mach mehr Bilder vom Brett rein', /^Mehr Bilder vom Produkt/],
  ['Der erste Satz ist hinten abgeschnitten', /^Wie weit ein Satz geht/],
  ['Die Szene kommt zu spät', /^Wann eine Szene kommt/],
  ['Die Information fehlt mir', /^$/],
  ['schöner', /^$/],
])('„%s" is told where it belongs', (wunsch, satz) => {
  // A null answer becomes text here, so wishes that fit no row go through the same match.
  expect(wunschortFinden(wunsch)?.satz ?? '').toMatch(satz);
});
