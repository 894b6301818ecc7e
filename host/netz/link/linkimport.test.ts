import { mkdtempSync, rmSync } from 'node:fs';
import { readdir, readFile, rename } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Linkart, Linkschritt } from '../../../src/lib/link/typen.ts';
import { ladeprogrammSchreiben } from '../../../tests/ladeprogramm.ts';
import { medienordner, testbild, testton } from '../../../tests/testmedien.ts';
import { werkordner } from '../../ablage/reste.ts';
import { bibliothek } from '../../bibliothek/bibliothek.ts';
import type { Benutzerordner } from '../../schale/schale.ts';
import { alteLadungenEntfernen, linkimport } from './linkimport.ts';

const medien = medienordner();
const daten = mkdtempSync(join(tmpdir(), 'link-'));
const ordner = { daten, downloads: join(daten, '50% geladen') } as Benutzerordner;
const links = linkimport(ordner);
const videos = join(daten, '50% geladen', 'Velmo', 'Videos');
const vorher = process.env.VELMO_YTDLP;

beforeAll(() => {
  // Its length stands at its beginning, so that half a file still tells the whole one.
  const film = medien.machen('film.mp4', ...testbild('160x90', 4), ...testton(4), '-movflags', '+faststart');
  process.env.VELMO_YTDLP = medien.pfad('yt-dlp');
  ladeprogrammSchreiben(process.env.VELMO_YTDLP, film);
});
afterAll(() => {
  if (vorher === undefined) delete process.env.VELMO_YTDLP;
  else process.env.VELMO_YTDLP = vorher;
  medien.aufraeumen();
  rmSync(daten, { recursive: true, force: true });
});

/** Fetches an address and gives the last step; `unterwegs` hears all of them. */
function holen(
  url: string,
  unterwegs?: (schritt: Linkschritt, id: string) => void,
  art: Linkart = 'video',
): Promise<Linkschritt> {
  const wunsch = { url, art, name: null, kategorie: 'meme' as const };
  return new Promise((fertig) =>
    links.einreihen(wunsch, (id, schritt) => {
      unterwegs?.(schritt, id);
      if (['fertig', 'schon-da', 'fehler', 'abgebrochen'].includes(schritt.stand)) fertig(schritt);
    }),
  );
}

it('fetches a film once, whatever its address, and under a name of its own', async () => {
  const erster = await holen('https://name:geheim@www.youtube.com/film?v=1');
  expect(erster).toMatchObject({
    stand: 'fertig',
    ziel: join(videos, 'Ein Titel.mp4'),
    dauer: 4,
    breite: 160,
  });
  expect(await holen('https://youtu.be/film?v=1')).toMatchObject({
    stand: 'schon-da',
    titel: '.Ein "Titel"',
  });
  expect(await holen('https://youtu.be/film?v=2')).toMatchObject({ ziel: join(videos, 'Ein Titel (2).mp4') });
  expect(await readdir(videos)).toEqual(['Ein Titel (2).mp4', 'Ein Titel.mp4']);
  // Its sound is something else.
  expect(await holen('https://youtu.be/film?v=1', undefined, 'audio')).toMatchObject({
    ziel: join(daten, '50% geladen', 'Velmo', 'Audio', 'Ein Titel.mp3'),
    umgewandelt: true,
  });
  expect(await readFile(join(daten, 'linkimporte.json'), 'utf8')).not.toContain('geheim');

  const eigene = bibliothek(ordner);
  await eigene.ordnerHinzu([videos]);
  const { dateien } = await eigene.durchsehen();
  expect(dateien).toMatchObject([{ kategorie: 'meme' }, { kategorie: 'meme' }]);
});

it('a list brings its first film that can be had, under its own name, and another one when it begins anew', async () => {
  const url = 'https://example.com/kanal';
  expect(await holen(url)).toMatchObject({
    ziel: join(videos, 'Folge 2.mp4'),
    url: 'https://example.com/folge2',
  });
  expect(await holen(url)).toMatchObject({ stand: 'schon-da', titel: 'Folge 2' });
  expect((await links.liste()).filter((eintrag) => eintrag.url === url)).toEqual([]);
});

it.each([
  ['https://example.com/halb', 'fehler', /nur \d\.\d s lang.* unvollständig/],
  ['https://example.com/kaputt', 'fehler', /nicht lesbar/],
  ['https://example.com/weg', 'fehler', /^Dahinter liegt nichts/],
  ['https://example.com/anmeldung', 'fehler', /nicht frei zugänglich/],
  ['https://example.com/leer', 'fehler', /kein Film/],
  ['http://127.0.0.1/film', 'fehler', /eigenen Netz/],
  ['https://example.com/haengt', 'abgebrochen', /^Abgebrochen\.$/],
])('%s ends as "%s" and leaves nothing behind', async (url, stand, text) => {
  const inhalt = await readdir(videos);
  const letzter = await holen(url, (schritt, id) => {
    if (schritt.stand === 'laden' && schritt.anteil && url.endsWith('haengt')) links.abbrechen(id);
  });
  expect(letzter).toMatchObject({ stand, text: expect.stringMatching(text) });
  expect(await readdir(videos)).toEqual(inhalt);
});

it('an import that still waits for its turn can be cancelled', async () => {
  const laufende = ['a', 'b'].map((nr) =>
    holen(`https://example.com/${nr}/haengt`, (schritt, id) => {
      if (schritt.stand === 'laden') links.abbrechen(id);
    }),
  );
  const schritte: string[] = [];
  const dritter = links.einreihen(
    { url: 'https://example.com/film', art: 'video', name: null, kategorie: null },
    (_id, { stand }) => schritte.push(stand),
  );
  expect(links.abbrechen(dritter)).toBe(true);
  expect((await Promise.all(laufende)).map(({ stand }) => stand)).toEqual(['abgebrochen', 'abgebrochen']);
  expect(schritte).toEqual(['abgebrochen']);
});

it('what a killed import has left goes at the next start', async () => {
  const werk = await werkordner(videos, '.velmolink-');
  // No process has that number.
  await rename(werk, werk.replace(`-${process.pid}-`, '-99999999-'));
  await alteLadungenEntfernen(ordner);
  expect((await readdir(videos)).filter((name) => name.startsWith('.'))).toEqual([]);
});
