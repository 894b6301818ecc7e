/*
 * Runs the library on real folders and media files, from adding folders through scans to the index
 * that comes out. The media are made once and copied into a new temporary root for each test, with
 * a library of its own whose index also lies there. Most checks compare a short form of the index,
 * so a test shows at once which file belongs to which folder and category. Several scan twice,
 * since the second scan shows what was kept, skipped or dropped.
 */
import { copyFile, mkdir, mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { Bibliotheksindex } from '../../src/lib/bibliothek/typen.ts';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { brauchbar } from '../medien/cache.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { bibliothek } from './bibliothek.ts';
import { miniaturOrdner } from './miniatur.ts';

const medien = medienordner();
afterAll(medien.aufraeumen);
beforeAll(() => {
  medien.machen('ton.wav', ...testton());
  medien.machen('foto.png', ...testbild());
  medien.machen('film.mp4', ...testbild());
});

let wurzel: string;
let eigene: ReturnType<typeof bibliothek>;
const hier = (pfad: string) => join(wurzel, pfad);

beforeEach(async () => {
  wurzel = await mkdtemp(join(tmpdir(), 'bibliothek-'));
  eigene = bibliothek({ daten: hier('daten') } as Benutzerordner);
});

/** Lays copies of the test files; a path tells by its ending which one. */
async function anlegen(...pfade: string[]): Promise<void> {
  for (const pfad of pfade) {
    await mkdir(dirname(hier(pfad)), { recursive: true });
    // An ending without a template gives undefined, and the file then holds plain text: an .mp3
    // made so becomes a problem, a .txt is passed over.
    const vorlage = { wav: 'ton.wav', png: 'foto.png', mp4: 'film.mp4' }[pfad.split('.').at(-1)!];
    if (vorlage) await copyFile(medien.pfad(vorlage), hier(pfad));
    else await writeFile(hier(pfad), 'kein Medium');
  }
}

/**
 * Turns the index into paths below the root, each with the name of its folder and its category, or
 * 'Problem' for a file that couldn't be read.
 */
const kurz = ({ dateien }: Bibliotheksindex) =>
  Object.fromEntries(
    dateien.map((datei) => [
      datei.pfad.slice(wurzel.length + 1),
      [basename(datei.wurzel), datei.fehler === undefined ? datei.kategorie : 'Problem'],
    ]),
  );

it('lists each file once, under its own folder, also where folders lie in each other or begin alike', async () => {
  await anlegen('Musik/SFX/a.wav', 'Musik2/b.wav', 'Musik/.c.wav', 'Musik/d.txt', 'Musik2/e.mp3');
  // 'Musik' comes twice and counts once. SFX lies inside it, yet a.wav is listed a single time,
  // under Musik; Musik2 begins alike but is a folder of its own.
  await eigene.ordnerHinzu([hier('Musik'), hier('Musik2'), hier('Musik/SFX'), hier('Musik')]);
  const gefunden = await eigene.durchsehen();
  expect(kurz(gefunden)).toEqual({
    'Musik/SFX/a.wav': ['Musik', 'soundeffekt'],
    'Musik2/b.wav': ['Musik2', 'soundeffekt'],
    'Musik2/e.mp3': ['Musik2', 'Problem'],
  });
  expect(gefunden).toMatchObject({ neu: 2, kaputt: 1, uebersprungen: 0, abgebrochen: false });
  // The broken e.mp3 is skipped as well: its path, size and time are unchanged, and it isn't
  // marked as slow.
  expect(await eigene.durchsehen()).toMatchObject({ neu: 0, kaputt: 0, uebersprungen: 3 });
  // What the removed folder shared with another one stays.
  expect(kurz(await eigene.entfernen(hier('Musik')))).toMatchObject({
    'Musik/SFX/a.wav': ['SFX', 'soundeffekt'],
  });
});

it("a phone's photo that this FFmpeg can't read is a problem of its own, and keeps no other file out", async () => {
  await anlegen('Fotos/a.png', 'Fotos/IMG_1.HEIC', 'Fotos/z.png');
  // anlegen has no template for this ending and wrote plain text, so the start of a HEIC file
  // takes its place.
  await writeFile(hier('Fotos/IMG_1.HEIC'), '\0\0\0\x18ftypheic\0\0\0\0mif1heic\0\0\0\x08mdat');
  await eigene.ordnerHinzu([hier('Fotos')]);
  const { dateien, ...zahlen } = await eigene.durchsehen();
  expect(zahlen).toMatchObject({ neu: 2, kaputt: 1 });
  expect(dateien.find(({ fehler }) => fehler)).toMatchObject({
    name: 'IMG_1.HEIC',
    fehler: expect.stringContaining('als JPEG sichern'),
  });
});

it('keeps what the user does while a scan runs: chosen categories, new and removed folders', async () => {
  await anlegen('a/1.wav', 'a/2.wav', 'b/3.wav', 'c/4.wav');
  await eigene.ordnerHinzu([hier('a'), hier('b')]);
  await eigene.durchsehen();
  // Laid after the first scan, so the index doesn't know it yet when its category is chosen, and
  // the choice has to wait as a note by path.
  await anlegen('a/5.wav');
  let getan: Promise<unknown> | undefined;
  await eigene.durchsehen({
    melden: () => {
      // melden may come several times, but the changes are to be made once, while the scan is
      // still under way; `??=` keeps the first promise.
      getan ??= Promise.all([
        eigene.umsortieren(hier('a/1.wav'), 'gaming'),
        eigene.umsortieren(hier('a/5.wav'), 'reaktion'),
        eigene.entfernen(hier('b')),
        eigene.ordnerHinzu([hier('c')]),
      ]);
    },
  });
  await getan;
  // The scan before took its list of folders at the start and couldn't look into c, so only this
  // one finds 4.wav.
  const danach = await eigene.durchsehen();
  expect(danach.ordner.map((pfad) => basename(pfad))).toEqual(['a', 'c']);
  expect(kurz(danach)).toEqual({
    'a/1.wav': ['a', 'gaming'],
    'a/2.wav': ['a', 'soundeffekt'],
    'a/5.wav': ['a', 'reaktion'],
    'c/4.wav': ['c', 'soundeffekt'],
  });
});

it('a stopped scan and a drive that is away lose nothing; what was deleted goes', async () => {
  await anlegen('a/1.wav', 'a/2.wav', 'platte/b/3.wav', 'c/4.wav');
  await eigene.ordnerHinzu([hier('a'), hier('platte/b'), hier('c')]);
  await eigene.durchsehen();
  // Without a choice these files would be 'soundeffekt', so 'musik' further down proves that the
  // old entries were kept and not made anew.
  for (const name of ['a/1.wav', 'platte/b/3.wav']) await eigene.umsortieren(hier(name), 'musik');
  const vorher = kurz(await eigene.lesen());

  // Not awaited: durchsehen enters its job among the running ones before it first gives way, so
  // abbrechen finds it right afterwards.
  const lauf = eigene.durchsehen();
  eigene.abbrechen();
  expect(await lauf).toMatchObject({ abgebrochen: true });
  expect(kurz(await eigene.lesen())).toEqual(vorher);

  // The folder above b goes too, as with a drive that is away, so 3.wav stays. The folder above c
  // is still there, so c counts as deleted and 4.wav leaves the index.
  await rename(hier('platte'), hier('weg'));
  await rm(hier('a/2.wav'));
  await rm(hier('c'), { recursive: true });
  expect(kurz(await eigene.durchsehen())).toEqual({
    'a/1.wav': ['a', 'musik'],
    'platte/b/3.wav': ['b', 'musik'],
  });
});

it('makes the pictures anew when the cache has been emptied', async () => {
  await anlegen('Fotos/a.png', 'Fotos/b.mp4');
  await eigene.ordnerHinzu([hier('Fotos')]);
  const bilder = ({ dateien }: Bibliotheksindex) =>
    dateien.map((datei) => (datei.fehler === undefined && datei.thumb ? brauchbar(datei.thumb, 200) : false));
  expect(bilder(await eigene.durchsehen())).toEqual([true, true]);
  // The media files keep their marks, so the next scan takes them as known and only makes the
  // missing pictures again; that is why neu stays 0.
  await rm(miniaturOrdner(), { recursive: true });
  const danach = await eigene.durchsehen();
  expect(bilder(danach)).toEqual([true, true]);
  expect(danach.neu).toBe(0);
});

it('a category chosen for a name waits for its file and is used once', async () => {
  await mkdir(hier('daten'));
  const datei = hier('daten/bibliothek-vormerkung.json');
  // Notes by name go without the ending: 'lied' fits a/lied.wav.
  await writeFile(datei, JSON.stringify({ pfad: {}, name: { lied: 'gaming', spaeter: 'meme' } }));
  await anlegen('a/lied.wav');
  await eigene.ordnerHinzu([hier('a')]);
  expect(kurz(await eigene.durchsehen())).toEqual({ 'a/lied.wav': ['a', 'gaming'] });
  // The used note is gone, so it can't catch a later file of the same name; 'spaeter' has met no
  // file and goes on waiting.
  expect(JSON.parse(await readFile(datei, 'utf8'))).toEqual({ pfad: {}, name: { spaeter: 'meme' } });
});
