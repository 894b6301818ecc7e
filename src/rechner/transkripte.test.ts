/*
 * Tests the memory for what was heard in ranges of a file, with ready-made words in place of a
 * recogniser. Entries go in through `transkriptHolen` and come out through `woerterImSpeicher`,
 * which puts their section times on the clock of the file. The order of the calls matters, since
 * the range asked for last wins wherever several overlap.
 */
import { beforeEach, expect, it } from 'vitest';
import { Abgebrochen } from '../lib/abbruch.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';
import { analyseLeeren, analyseZaehler, transkriptHolen, woerterImSpeicher } from './transkripte.ts';

// Entries and counters live in the module, so without this a test would find the words of the one
// before and count its calls too.
beforeEach(analyseLeeren);

const stelle = (von: number, bis: number, worte = true, sprache = '') => ({
  datei: '/film.mp4',
  von,
  bis,
  modell: 'm',
  sprache,
  worte,
});
const texte = async (von: number, bis: number) =>
  (await woerterImSpeicher('/film.mp4', von, bis))?.woerter.map(({ text }) => text);
const wort = (von: number, text: string): Sprachzeile<'abschnitt'> => ({ von, bis: von + 0.4, text });
/**
 * The given words only count if the range is new; for a known one the callback isn't run and the
 * earlier words come back.
 */
const merken = (von: number, bis: number, ...teile: Sprachzeile<'abschnitt'>[]) =>
  transkriptHolen(stelle(von, bis), async () => teile);

it('a range is heard once, and one job that is cancelled takes no other along', async () => {
  const weg = transkriptHolen(stelle(0, 28), async () => {
    throw new Abgebrochen();
  });
  // Asks for the same key as `weg`, whose failure must not reach it: it runs its own callback,
  // hence two under `gerechnet`.
  const bleibt = merken(0, 28, wort(1, 'Hallo'));
  await expect(weg).rejects.toThrow('Abgebrochen');
  expect(await bleibt).toHaveLength(1);
  // No words are given here, so the one that comes back can only be from memory.
  expect(await merken(0, 28)).toHaveLength(1);
  expect(analyseZaehler()).toEqual({ gerechnet: 2, gespart: 1 });
});

it('words come in the time of the file, each once where ranges overlap', async () => {
  await merken(0, 28, wort(1.5, 'eins'), wort(26, 'zwei'));
  // This section starts at 25, so its "zwei" at 1 is the one heard at 26 before. The older copy is
  // dropped, as its middle, 26.2, lies within the newer range.
  await merken(25, 53, wort(1, 'zwei'), wort(10, 'drei'));
  const { woerter } = (await woerterImSpeicher('/film.mp4', 0, 53))!;
  expect(woerter.map(({ von, text }) => [von, text])).toEqual([
    [1.5, 'eins'],
    [26, 'zwei'],
    [35, 'drei'],
  ]);
});

it('sentences are no words, and half a range is none', async () => {
  await transkriptHolen(stelle(0, 28, false), async () => [wort(1, 'Ein ganzer Satz.')]);
  expect(await woerterImSpeicher('/film.mp4', 0, 28)).toBeNull();
  await merken(0, 28, wort(1, 'eins'));
  await merken(40, 60, wort(1, 'zwei'));
  // The gap from 28 to 40 ends the count, so 28 of 60 seconds are covered, where 54 are needed.
  expect(await woerterImSpeicher('/film.mp4', 0, 60)).toBeNull();
});

it('what was heard last counts, also when it was known', async () => {
  const hoeren = (von: number, bis: number, sprache: string, ...teile: Sprachzeile<'abschnitt'>[]) =>
    transkriptHolen(stelle(von, bis, true, sprache), async () => teile);
  const deutsch = () => hoeren(0, 28, 'de', wort(1, 'Hallo'), wort(20, 'Welt'));
  await deutsch();
  // "world" lies at 20 in the file, like "Welt". "Hallo" at 1 lies before this range and stays.
  await hoeren(10, 28, 'en', wort(10, 'world'));
  expect(await texte(0, 28)).toEqual(['Hallo', 'world']);
  // Nothing is heard anew here, but the known entry moves to the end of the memory and so outranks
  // the English one.
  await deutsch();
  expect(await texte(0, 28)).toEqual(['Hallo', 'Welt']);
});

it('what is still being heard holds nobody up', async () => {
  // Does nothing until the callback below has run and put the promise's `resolve` in its place.
  let fertig = (_: Sprachzeile<'abschnitt'>[]) => {};
  const laeuft = transkriptHolen(stelle(0, 28), () => new Promise((weiter) => (fertig = weiter)));
  expect(await texte(0, 28)).toBeUndefined();
  fertig([wort(1, 'Hallo')]);
  await laeuft;
  expect(await texte(0, 28)).toEqual(['Hallo']);
});
