import { expect, test } from 'vitest';
import { wunschortFinden } from './wunschorte.ts';

test.each([
  ['Nimm den Satz mit sieben Stunden raus', /^Einen Satz nimmst du/],
  ['Schreib Thermobecher statt Becher', /^Untertitel änderst du/],
  ['Mach Musik drunter', /^Musik kommt im Schnitt dazu/],
  ['Bitte einen anderen Einstieg', /^Andere Einstiege/],
  ['Die Information fehlt mir', /^$/],
  ['schöner', /^$/],
])('„%s" is told where it belongs', (wunsch, satz) => {
  expect(wunschortFinden(wunsch)?.satz ?? '').toMatch(satz);
});
