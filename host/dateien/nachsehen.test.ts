import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { open, readFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import { zuletztListe } from '../einstellungen/zuletzt.ts';
import { speichern } from '../projekte/projektdatei.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { nachsehen } from './nachsehen.ts';

const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-nachsehen-'));
afterAll(() => rmSync(ordner, { recursive: true, force: true }));
/** Whoever opens it for reading holds a thread until somebody writes, as a look-up on a sleeping drive does. */
const tor = join(ordner, 'tor');

vi.mock('node:fs/promises', async (original) => {
  const echt = await original<typeof import('node:fs/promises')>();
  const stat = async (pfad: string) => {
    if (!pfad.startsWith('/schlafend/')) return echt.stat(pfad);
    await (await echt.open(tor)).close();
    return echt.stat(ordner);
  };
  return { ...echt, stat };
});

it.skipIf(process.platform === 'win32')('saves, lists and finds files while a drive sleeps', async () => {
  execFileSync('mkfifo', [tor]);
  const film = join(ordner, 'film.mp4');
  writeFileSync(film, 'film');
  const namen = Array.from({ length: 30 }, (_, i) => `/schlafend/${i}.mp4`);
  const spaeter = Promise.all(namen.map((pfad) => nachsehen(pfad)));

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
