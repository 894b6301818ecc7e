/*
 * Sends file and project requests through a real hub and checks their effect on real files. Before
 * each test a new temporary folder is made, a shell and a program are built around it and `fragen`
 * is tied to a new hub; afterwards the folder is deleted. The tests cover which media a folder
 * yields, where a window may write, and when saving a project is refused.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { hubBauen } from '../hub/hub.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { dateiAnfragen } from './dateien.ts';
import { projektAnfragen } from './projekte.ts';

let ordner = '';
let fragen: (kanal: string, ...argumente: unknown[]) => Promise<unknown>;
/**
 * Reads `ordner` at the time of the call, so it gives useful paths only after beforeEach has run.
 */
const hier = (...teile: string[]) => join(ordner, ...teile);

/**
 * Every file starts with the content 'alt', by which a test later sees whether it was overwritten.
 */
function anlegen(...pfade: string[]): void {
  for (const pfad of pfade) {
    mkdirSync(dirname(hier(pfad)), { recursive: true });
    writeFileSync(hier(pfad), 'alt');
  }
}

beforeEach(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-anfragen-'));
  const schale = {
    ordner: {
      dokumente: hier(''),
      videos: hier('Videos'),
      downloads: null,
      temp: '/tmp',
      daten: hier('.daten'),
    },
    // Acts as a folder dialog in which the user picks 'gewählt' at once.
    ordnerWaehlen: async () => hier('gewählt'),
  } as unknown as Schale;
  // The set of released folders is new for each test, so no permission carries over to the next.
  const programm = {
    schale,
    freigegeben: new Set<string>(),
    editor: () => null,
    neuStarten: async () => true,
    darfEinspielen: async () => true,
    weichen: async () => {},
  };
  const hub = hubBauen();
  hub.antworten(dateiAnfragen(programm));
  hub.antworten(projektAnfragen(programm));
  fragen = (kanal, ...argumente) => hub.anfrage({ art: 'editor' } as Fenster, kanal, argumente);
});
afterEach(() => rmSync(ordner, { recursive: true }));

test('a dropped folder gives its media as a person reads them, four folders deep and without hidden ones', async () => {
  // Clip 2 has to come before Clip 10, which plain text order would reverse. The capital MP4 and
  // SRT endings count too, while the text file and the hidden one don't.
  anlegen('Dreh/Clip 10.mp4', 'Dreh/Clip 2.MP4', 'Dreh/Clip 2.SRT', 'Dreh/Notiz.txt', 'Dreh/.versteckt.mp4');
  // tief.jpg lies four folders below Dreh and is found; the one in e lies five below and is left
  // out.
  anlegen('Dreh/a/b/c/d/tief.jpg', 'Dreh/a/b/c/d/e/zu tief.jpg', 'Dreh/.cache/bild.jpg');
  expect(await fragen('dialog:importOrdner', hier('Dreh'))).toEqual({
    name: 'Dreh',
    dateien: ['a/b/c/d/tief.jpg', 'Clip 2.MP4', 'Clip 10.mp4'].map((datei) => hier('Dreh', datei)),
    untertitel: [hier('Dreh/Clip 2.SRT')],
  });
  // Answers keep the positions of the requests, with null for a file, a missing path and a number.
  // Depth now counts from b, so e is only the third folder down and its picture is included.
  const gemischt = [hier('Dreh/Clip 10.mp4'), hier('Dreh/a/b'), hier('fort.mp4'), 7];
  expect(await fragen('datei:ordnerInhalte', gemischt)).toEqual([
    null,
    { name: 'b', dateien: [hier('Dreh/a/b/c/d/e/zu tief.jpg'), hier('Dreh/a/b/c/d/tief.jpg')] },
    null,
    null,
  ]);
  // One file more than the 500 that an answer holds, so `mehr` has to be set.
  anlegen(...Array.from({ length: 501 }, (_, i) => `viele/${i}.wav`));
  expect(await fragen('dialog:importOrdner', hier('viele'))).toMatchObject({
    dateien: { length: 500 },
    mehr: true,
  });
});

test('a window writes small texts only beside exports and into folders that the user picked', async () => {
  anlegen('Videos/film.srt', 'gewählt/tiefer/film.srt', 'privat/film.srt');
  const schreiben = (pfad: unknown) => fragen('datei:text', pfad, 'neu');
  expect(await schreiben(hier('Videos/film.srt'))).toBe(true);
  expect(readFileSync(hier('Videos/film.srt'), 'utf8')).toBe('neu');
  // The same path is refused before the folder dialog and accepted after it, so the dialog is what
  // grants the permission.
  expect(await schreiben(hier('gewählt/schnitt.XML'))).toBe(false);
  await fragen('dialog:chooseFolder');
  expect(await schreiben(hier('gewählt/schnitt.XML'))).toBe(true);
  // Picking a folder doesn't cover its subfolders, and a permitted folder doesn't cover an .exe
  // ending.
  for (const fremd of [
    'gewählt/tiefer/film.srt',
    'privat/film.srt',
    'Videos/los.exe',
    'Videos/../privat/film.srt',
  ])
    expect(await schreiben(hier(fremd)), fremd).toBe(false);
  expect(await schreiben(null)).toBe(false);
  expect(readFileSync(hier('privat/film.srt'), 'utf8')).toBe('alt');
});

test('what is no project never takes the place of one', async () => {
  anlegen('Film.velmoproj');
  // Null, an empty list and a target ending in .txt each have to give an error message, and not
  // count as cancelled.
  for (const [projekt, pfad] of [
    [null, 'Film.velmoproj'],
    [[], 'Film.velmoproj'],
    [{ name: 'Film' }, 'Film.txt'],
  ] as const)
    expect(await fragen('project:save', projekt, hier(pfad))).toMatchObject({
      canceled: false,
      fehler: expect.stringContaining('kein'),
    });
  // The existing project still has its old content after all the refused attempts.
  expect(readFileSync(hier('Film.velmoproj'), 'utf8')).toBe('alt');
});
