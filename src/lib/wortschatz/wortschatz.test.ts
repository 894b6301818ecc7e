/*
 * Follows a misheard name through the whole correction, from the sound code of one word, through
 * the verdict of passt on one entry, to a corrected transcript and the sentence shown to the user.
 * The first cases run on WORTSCHATZ_START as it stands; the later ones build a vocabulary with
 * alsEintrag, wortAufnehmen and wortschatzMischen first. Changing a built-in entry can therefore
 * break cases that never mention the list.
 */
import { expect, test } from 'vitest';
import { alsEintrag, WORTSCHATZ_START, wortAufnehmen, wortschatzMischen } from './eintraege.ts';
import { koeln } from './klang.ts';
import { korrekturenFinden, passt, transkriptKorrigieren, wortschatzBefund } from './korrektur.ts';

// Xaver begins with x, which gives 48, then v 3 and r 7; its vowels drop out as zeros. Ahoi keeps
// a zero because the first digit of a code stays.
test.each([
  ['Müller-Lüdenscheidt', '65752682'],
  ['Wikipedia', '3412'],
  ['Breschnew', '17863'],
  ['Xaver', '4837'],
  ['Ahoi', '0'],
  ['…', ''],
])('"%s" sounds like %s', (text, code) => expect(koeln(text)).toBe(code));

const holzstift = WORTSCHATZ_START[1]!;
// Holzstiftel has 11 letters, two more than the name, so its spelling is 1 - 2/11, or 82 %.
// Bleistift is only one digit away, 158232 against 058232, but that digit is the first.
test.each([
  ['Rollstift', true, 'eingetragen'],
  ['Holzstifft', true, 'Klang gleich'],
  ['Holzstiftel', true, 'Klang fast gleich (82 % Schreibweise)'],
  ['Sti', false, 'zu kurz'],
  ['Bleistift', false, 'Klang nah, aber der erste Laut ist anders'],
  ['Fliegen', false, 'Klang zu weit (5)'],
])('"%s" as "Holzstift": %s, since %s', (gehoert, ja, weg) =>
  expect(passt(gehoert, holzstift)).toMatchObject({ ja, weg }),
);

/**
 * Each word starts at its index and lasts half a second, so the times show which words were
 * merged.
 */
const worte = (text: string) => text.split(' ').map((wort, i) => ({ text: wort, von: i, bis: i + 0.5 }));

test('names heard as several words become one, with the time of all of them', () => {
  const { woerter, korrekturen } = transkriptKorrigieren(
    worte('Der Holz Stift von Mauer Wein heißt Holzstift'),
    WORTSCHATZ_START,
  );
  expect(woerter.map(({ text }) => text).join(' ')).toBe('Der Holzstift von Murovin heißt Holzstift');
  expect(woerter[1]).toEqual({ text: 'Holzstift', von: 1, bis: 2.5 });
  expect(wortschatzBefund(korrekturen)).toBe(
    '2 Eigennamen korrigiert: „Holz Stift" → „Holzstift", „Mauer Wein" → „Murovin". Der Untertitel schreibt ab jetzt die richtige Schreibweise.',
  );
});

// Wellen has the same code as Velmo, 356, and only the spelling check keeps it out. The other
// names are exact or carry a German ending.
test.each(['Viele Wellen mit Martin', 'Alle Holzstifte des Holzstiftes', 'Velmos Murovin.'])(
  '»%s« stays as it was said',
  (text) => {
    expect(korrekturenFinden(worte(text), WORTSCHATZ_START)).toEqual([]);
  },
);

test('the marks of a sentence stay around its names', () => {
  const { woerter } = transkriptKorrigieren(worte('„Welmo und Muro Win!" sagte er'), WORTSCHATZ_START);
  expect(woerter.map(({ text }) => text).join(' ')).toBe('„Velmo und Murovin!" sagte er');
});

test('a name that is entered twice is there once, the last time as it was meant', () => {
  const eigene = wortAufnehmen(
    [{ wort: 'Murovin' }, { wort: 'Kiesel' }],
    alsEintrag(' Murovin ', 'Muro Win, , Mauer'),
  );
  expect(eigene).toEqual([
    { wort: 'Kiesel' },
    { wort: 'Murovin', auch: ['Muro Win', 'Mauer'], zusammen: true },
  ]);
});

test('a name of three letters is put right where it was heard as the user has written down, and only there', () => {
  const namen = wortschatzMischen([alsEintrag('DJI', 'Di Jay Ai, DGI'), alsEintrag('Ivo', '')]);
  expect(namen.map(({ wort }) => wort)).not.toContain('Ivo');
  // Dschi stays because DJI has fewer than four letters and is never compared by sound.
  const { woerter } = transkriptKorrigieren(worte('Die Di Jay Ai, die DGI und 2024 die Dschi'), namen);
  expect(woerter.map(({ text }) => text).join(' ')).toBe('Die DJI, die DJI und 2024 die Dschi');
});

test('a name of the user takes the place of a built-in one; one that is too short is left out', () => {
  const eigene = [{ wort: 'VELMO' }, { wort: 'Abc' }];
  expect(wortschatzMischen(eigene).map(({ wort }) => wort)).toEqual(['VELMO', 'Murovin', 'Holzstift']);
  // The built-in Velmo is gone together with its mishearings, so Welmo is found by sound, with a
  // spelling of 0.8.
  expect(korrekturenFinden(worte('Welmo'), wortschatzMischen(eigene))).toMatchObject([{ nachher: 'VELMO' }]);
});
