/*
 * Collects the labels that handbook and tool catalogue mention and looks for each in the joined
 * source text of `src` and `host`. Runs of white space are made one space and soft hyphens dropped
 * there, so a label broken over two lines of source is still found.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ANLEITUNGEN } from '../../src/editor/handbuch/anleitungen.ts';
import { alleWerkzeuge } from '../../src/editor/handbuch/werkzeuge.ts';

const WURZEL = join(import.meta.dirname, '../..');

/** The program's own words, without those that explain them. */
const programm = ['src', 'host']
  .flatMap((seite) =>
    readdirSync(join(WURZEL, seite), { recursive: true, encoding: 'utf8' }).map((datei) =>
      join(seite, datei),
    ),
  )
  .filter((datei) => /\.tsx?$/.test(datei) && !/\.test\.|handbuch.*\.ts$/.test(datei))
  .map((datei) => readFileSync(join(WURZEL, datei), 'utf8'))
  .join('\n')
  .replace(/\s+/g, ' ')
  .replaceAll('\u00ad', '');

/** Buttons, tabs and folders that a text names, each step of a way by itself. */
const genannte = (text: string) =>
  [...text.matchAll(/„([^"“]+)["“]/g)].flatMap(([, wort = '']) => wort.split(' › '));

test('what handbook and tool catalogue send the user to stands in the program under that very name', () => {
  const texte = ANLEITUNGEN.flatMap(({ eintraege }) =>
    eintraege.map(({ titel, text }) => ({ titel, worte: genannte(text) })),
  );
  // `wo` is a way without quotation marks, so all its steps count: "A → B · C" gives A, B and C.
  // The other two texts only count where they quote.
  const werkzeuge = alleWerkzeuge().map(({ name, kann, weissNicht, wo }) => ({
    titel: name,
    worte: [...genannte(`${kann} ${weissNicht}`), ...wo.split(/ → | · /)],
  }));
  // A plain search with exact case: a label also passes as part of a longer text. The title in
  // front tells which entry to correct.
  const fehlt = [...texte, ...werkzeuge].flatMap(({ titel, worte }) =>
    worte.filter((wort) => !programm.includes(wort)).map((wort) => `${titel}: ${wort}`),
  );
  expect(fehlt).toEqual([]);
});
