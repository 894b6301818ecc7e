import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { open, readFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import { modellOrdner } from '../einstellungen/einstellungen.ts';
import { zuletztListe } from '../einstellungen/zuletzt.ts';
import { autoPfad, speichern } from '../projekte/projektdatei.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { nachsehen, ordnerAnlegen } from './nachsehen.ts';

const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-nachsehen-'));
afterAll(() => rmSync(ordner, { recursive: true, force: true }));
/** Whoever opens it for reading holds a thread until somebody writes, as a look-up on a sleeping drive does. */
const tor = join(ordner, 'tor');
const nurLesbar = join(ordner, 'nur lesbar');

vi.mock('node:fs/promises', async (original) => {
  const echt = await original<typeof import('node:fs/promises')>();
  const wecken = async () => (await echt.open(tor)).close();
  const stat = async (pfad: string) => {
    if (!pfad.startsWith('/schlafend/')) return echt.stat(pfad);
    await wecken();
    return echt.stat(ordner);
  };
  const mkdir = async (pfad: string, wahl?: object) => {
    if (pfad.startsWith('/schlafend/')) return wecken();
    // As Node does on a drive that can only be read.
    if (pfad.startsWith(nurLesbar)) throw Object.assign(new Error(), { code: wahl ? 'ENOENT' : 'EROFS' });
    return echt.mkdir(pfad, wahl);
  };
  return { ...echt, stat, mkdir };
});

it.skipIf(process.platform === 'win32')('saves, lists and finds files while a drive sleeps', async () => {
  execFileSync('mkfifo', [tor]);
  const film = join(ordner, 'film.mp4');
  writeFileSync(film, 'film');
  const namen = Array.from({ length: 30 }, (_, i) => `/schlafend/${i}.mp4`);
  const spaeter = Promise.all(namen.map((pfad) => nachsehen(pfad)));
  // Each visit to the settings asks for the folder of the models, each automatic save for that of the projects.
  writeFileSync(join(ordner, 'einstellungen.json'), '{"modellOrdner":"/schlafend/modelle"}');
  const benutzer = { daten: ordner, dokumente: ordner } as Benutzerordner;
  await Promise.all(namen.map(() => modellOrdner(benutzer)));
  await expect(autoPfad('/schlafend/Projekte', 'Film')).rejects.toThrow('Das Laufwerk antwortet nicht.');

  expect((await nachsehen(film))?.size).toBe(4);

  const projekt = join(ordner, 'projekt.velmoproj');
  const assets = Object.fromEntries(namen.map((path, i) => [i, { path, relPfad: `alt/${i}.mp4` }]));
  await speichern({ name: 'Projekt', assets }, projekt);
  // Nobody knows whether they are there, so what was noted of them stays.
  expect(JSON.parse(await readFile(projekt, 'utf8')).assets[3].relPfad).toBe('alt/3.mp4');

  writeFileSync(join(ordner, 'zuletzt.json'), JSON.stringify(namen.slice(0, 20).map((path) => ({ path }))));
  expect(await zuletztListe({ daten: ordner } as Benutzerordner).lesen()).toHaveLength(20);

  const wach = await open(tor, 'r+');
  expect((await spaeter).every((stand) => stand !== null)).toBe(true);
  await wach.close();
});

it('a folder that a read-only drive lacks is not called missing', async () => {
  await expect(ordnerAnlegen(join(nurLesbar, 'Downloads', 'Velmo-Berichte'))).rejects.toHaveProperty(
    'code',
    'EROFS',
  );
});
