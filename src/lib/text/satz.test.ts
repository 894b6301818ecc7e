/*
 * Checks line breaking, shrinking and placing of titles with a made-up measure in place of a real
 * font, so that expected widths can be worked out by hand; the last test covers the frame in which
 * titles are laid out.
 */
import { expect, it } from 'vitest';
import type { TextStil } from '../projekt/stile.ts';
import { titelRahmen } from './rahmen.ts';
import { satzRechnen } from './satz.ts';
import { textStilNormal } from './stil.ts';

/** A font whose characters are all half as wide as they are high. */
const messen = (text: string, groesse: number) => (text.length * groesse) / 2;
const satz = (stil: Partial<TextStil>, breite = 1000, hoehe = 1000) =>
  satzRechnen(messen, textStilNormal({ size: 100, lineHeight: 1, ...stil }), breite, hoehe);

it('breaks a long title at blanks and keeps the lines that were typed', () => {
  const stil = { content: 'eins zwei drei vier\n\nfünf', maxBreite: 1, sicherRand: 0 };
  expect(satz({ ...stil, autoUmbruch: true }).zeilen).toEqual(['eins zwei drei vier', '', 'fünf']);
  // At size 100 a character is 50 wide, so 600 holds twelve: "eins zwei" has nine, with "drei" it
  // would be fourteen.
  expect(satz({ ...stil, autoUmbruch: true }, 600).zeilen).toEqual(['eins zwei', 'drei vier', '', 'fünf']);
  expect(satz(stil, 600)).toMatchObject({ zeilen: ['eins zwei drei vier', '', 'fünf'], geschrumpft: false });
});

it('shrinks what does not fit to 62 percent at most, and its padding with it', () => {
  const wort = { autoUmbruch: true, box: true, boxPadX: 0.5 };
  expect(satz({ ...wort, content: 'Donaudampfschifffahrtskapitän' })).toMatchObject({
    zeilen: ['Donaudampfschifffahrtskapitän'],
    groesse: 62,
    padX: 31,
    geschrumpft: true,
  });
  // Text and padding take 11.5 times the size: about 898 after four steps and 844 after five,
  // while the margins leave 880.
  expect(satz({ ...wort, content: 'Donaudampfschifffahrt' }).groesse).toBeCloseTo(100 * 0.94 ** 5);
});

it('keeps a title within the safe margin, unless it is larger than that leaves room for', () => {
  const links = { content: 'Name', align: 'left', x: 0, autoUmbruch: true } as const;
  expect(satz(links, 1920, 1080)).toMatchObject({ links: 0.06 * 1920, verschoben: true });
  expect(satz({ ...links, autoUmbruch: false }, 1920, 1080)).toMatchObject({ links: 0, verschoben: false });
  // Even at size 62 the 29 characters need 899 of the 880 between the margins, so the place stays
  // as set.
  expect(satz({ ...links, content: 'Donaudampfschifffahrtskapitän' })).toMatchObject({ links: 0 });
});

it('gives a title the same lines and relative size in every output of its project', () => {
  const projekt = { width: 1920, height: 1080 };
  expect(titelRahmen(projekt, 3840, 2160)).toEqual({ breite: 1920, hoehe: 1080, faktor: 2 });
  // 854 / (480 / 1080) is 1921.5; being off by 1.5 is within the rounding allowance of 4.5, so the
  // project's own frame is kept.
  expect(titelRahmen(projekt, 854, 480)).toMatchObject({ breite: 1920, hoehe: 1080 });
  // Another shape: the frame takes it on, and the size still goes with the shorter edge.
  expect(titelRahmen(projekt, 2160, 3840)).toEqual({ breite: 1080, hoehe: 1920, faktor: 2 });
});
