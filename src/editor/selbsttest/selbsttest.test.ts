/*
 * Checks the verdict functions and the text report with made-up values, so nothing is measured on
 * the machine that runs it. The cases sit at the edges of the rules: the last colour deviation
 * that passes, a display of each class, values that could not be measured, and points with and
 * without a note.
 */
import { expect, test } from 'vitest';
import { alsText } from './bericht.ts';
import { encoderPunkte, kartenPunkte, schrittPunkt, skalierungPunkt, systemPunkte } from './bewertung.ts';

test('a card that is off by 3 of 255 is a fault, by 2 it is right', () => {
  // 4 ms against the processor's 20 keeps the speed verdict at 'gut', so only the second one moves
  // with the deviation.
  const urteil = (abweichung: number) => kartenPunkte({ ms: 4, abweichung }, 20).map(({ art }) => art);
  expect(urteil(2)).toEqual(['gut', 'gut']);
  expect(urteil(3)).toEqual(['gut', 'schlecht']);
  expect(kartenPunkte(null, 20).map(({ art }) => art)).toEqual(['hinweis', 'hinweis']);
});

test.each([
  [1, '100 % (Verhältnis 1,00)', /^Unskaliert/],
  [1.25, '125 % (Verhältnis 1,25)', /^Vergrößert/],
  [2, '200 % (Verhältnis 2,00)', /^Hochauflösend/],
])('a display that magnifies %s times', (verhaeltnis, wert, notiz) => {
  expect(skalierungPunkt(verhaeltnis)).toMatchObject({ wert, notiz: expect.stringMatching(notiz) });
});

test('what could not be measured is a hint, never a success', () => {
  expect(schrittPunkt(null).art).toBe('hinweis');
  expect(systemPunkte(null, '')).toEqual([{ name: 'Betriebssystem', wert: 'unbekannt', art: 'info' }]);
  const stand = { geprueft: false, plattform: 'linux', liste: [], nutzbar: [], fehler: 'kaputt' };
  expect(encoderPunkte(stand)).toMatchObject([{ art: 'hinweis', notiz: 'kaputt' }]);
});

test('the report names each point with its mark, and its note below', () => {
  const text = alsText({
    zeit: '2026-11-03T10:00:00.000Z',
    fassung: '',
    punkte: [
      { name: 'Fenster', wert: 'klein', art: 'hinweis', notiz: 'Eng.' },
      { name: 'Grafiktreiber', wert: 'da', art: 'info' },
    ],
  });
  expect(text).toMatch(/Fassung: unbekannt\n/);
  // The end anchor also pins the closing newline, and that a point without a note adds no line
  // below it.
  expect(text).toMatch(/\n\[Hinweis\] Fenster: klein\n {6}Eng\.\n\[ \] Grafiktreiber: da\n$/);
});
