/*
 * Checks how typed text and timed words become cues, and how word times are then counted from the
 * start of their cue.
 */
import { expect, it } from 'vitest';
import { textZuZeilen, woerterZuZeilen, worteRelativ } from './zeilen.ts';

it('typed lines follow each other, each for as long as it takes to read', () => {
  const zeilen = textZuZeilen(`Hallo\n\n  Welt \r\n${'x'.repeat(50)}\n${'y'.repeat(500)}`, 10);
  expect(zeilen.map(({ text }) => text.slice(0, 5))).toEqual(['Hallo', 'Welt', 'xxxxx', 'yyyyy']);
  // At 0.062 s per character, 5 characters would get 0.31 s and are raised to 1.2, 50 get 3.1, and
  // 500 would get 31 and are cut to 7. A gap of 0.06 s follows each line.
  const zeiten = [10, 11.2, 11.26, 12.46, 12.52, 15.62, 15.68, 22.68];
  expect(zeilen.flatMap(({ start, ende }) => [start, ende])).toEqual(
    zeiten.map((zeit) => expect.closeTo(zeit)),
  );
});

const wort = (text: string, von: number, bis: number) => ({ text, von, bis });

// Silence of 0.54 s keeps "Ja und" together, 0.55 s splits. Filling up to 42 characters would
// leave "Jahr krumm?" alone; 26 is the smallest limit that still gives two lines, here of 23 and
// 26.
it.each([
  {
    ende: 'with a sentence',
    worte: [wort('Guten', 0, 0.4), wort('Tag.', 0.5, 0.9), wort('Also', 1, 1.2)],
    erwartet: ['Guten Tag.', 'Also'],
  },
  {
    ende: 'before a pause of 0.55 s',
    worte: [wort('Ja', 0, 0.5), wort('und', 1.04, 1.25), wort('nein', 1.8, 2)],
    erwartet: ['Ja und', 'nein'],
  },
  {
    ende: 'where it is full, and leaves the next one as much',
    worte: [...'Dein Brett ist nach nur einem einzigen Jahr krumm?'.split(' ')].map((text, i) =>
      wort(text, i, i + 1),
    ),
    erwartet: ['Dein Brett ist nach nur', 'einem einzigen Jahr krumm?'],
  },
  {
    ende: 'without blanks before punctuation',
    worte: [wort('Moment', 0, 1), wort(',', 1, 1), wort('bitte', 1, 2), wort('!', 2, 2)],
    erwartet: ['Moment, bitte!'],
  },
])('a cue ends $ende', ({ worte, erwartet }) => {
  const zeilen = woerterZuZeilen(worte);
  expect(zeilen.map(({ text }) => text)).toEqual(erwartet);
  expect(zeilen.flatMap((zeile) => zeile.worte)).toEqual(worte);
  expect([zeilen[0]!.start, zeilen.at(-1)!.ende]).toEqual([worte[0]!.von, worte.at(-1)!.bis]);
});

it('word times of a text clip count from its start', () => {
  const zeile = { start: 5, ende: 7, text: '', worte: [wort('a', 4.9, 5.5), wort('b', 5.5, 7)] };
  // The first word begins 0.1 s before its cue and is held at 0, not -0.1.
  expect(worteRelativ(zeile)).toEqual([wort('a', 0, 0.5), wort('b', 0.5, 2)]);
});
