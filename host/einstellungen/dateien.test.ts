/*
 * Checks the JSON files that settings, own presets and recent projects are kept in, by writing
 * through their modules and reading back the list or the file itself. Each test gets a data folder
 * of its own, made before and removed after it, so no file carries over. Several tests put damaged
 * or odd content there first, to pin down what survives reading and the next write.
 */
import { mkdtemp, readdir, readFile, rm, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Benutzerordner } from '../schale/schale.ts';
import { cacheGrenzeBytes, readSettings, settingsFile, settingsSchreiben } from './einstellungen.ts';
import { vorlagenliste } from './vorlagen.ts';
import { zuletztListe } from './zuletzt.ts';

let ordner: Benutzerordner;
beforeEach(async () => {
  const daten = await mkdtemp(join(tmpdir(), 'velmo-daten-'));
  // With `videos` null the export folder falls back to `dokumente`, which the settings tests
  // expect.
  ordner = { dokumente: '/dokumente', videos: null, downloads: null, temp: '/tmp', daten };
});
afterEach(() => rm(ordner.daten, { recursive: true, force: true }));

const inhalt = async (name: string) => JSON.parse(await readFile(join(ordner.daten, name), 'utf8'));

test('settings keep what is written, next to every default', async () => {
  expect(await readSettings(ordner)).toMatchObject({ autoSekunden: 4, exportOrdner: '/dokumente' });
  await settingsSchreiben(ordner, { autoSekunden: 10, cacheOrdner: '/weg', cacheBytes: 5 });
  await settingsSchreiben(ordner, { musikOrdner: '/musik' });
  const datei = await inhalt('einstellungen.json');
  // Nobody passed `autoSpeichern`: a write stores the defaults too, beneath the old values and the
  // new ones.
  expect(datei).toMatchObject({ autoSekunden: 10, musikOrdner: '/musik', autoSpeichern: true });
  expect(datei).not.toHaveProperty('cacheOrdner');
});

test('what a killed program left of its writes goes with the next one, running writes of others stay', async () => {
  const [alt, jung] = ['.einstellungen.json.7-1.teil', '.einstellungen.json.8-1.teil'];
  for (const name of [alt, jung]) await writeFile(join(ordner.daten, name), '{');
  // Dates this leftover to 1970, while the other keeps the time of its writing a moment ago and so
  // may still be in use.
  await utimes(join(ordner.daten, alt), 0, 0);
  await settingsSchreiben(ordner, { autoSekunden: 10 });
  expect((await readdir(ordner.daten)).sort()).toEqual([jung, 'einstellungen.json']);
});

test('a damaged list is set aside before a new one is written, never wiped', async () => {
  const datei = join(ordner.daten, 'eigene-filter.json');
  // The closing bracket is missing, so the list can't be parsed although its entry is still
  // legible.
  await writeFile(datei, '[{"id": "f1", "name": "Mein Look"');
  const filter = vorlagenliste(ordner, 'eigenfilter');
  expect(await filter.lesen()).toEqual([]);
  await filter.speichern({ id: 'f2', name: 'Neu' });
  expect(await inhalt('eigene-filter.json')).toEqual([{ id: 'f2', name: 'Neu' }]);
  const beiseite = (await readdir(ordner.daten)).find((name) => name.includes('beschaedigt'));
  expect(await readFile(join(ordner.daten, beiseite!), 'utf8')).toContain('Mein Look');
});

test('an entry that is no record keeps no other preset from being changed', async () => {
  await writeFile(join(ordner.daten, 'eigene-filter.json'), '[null, {"id": "f1", "name": "Mein Look"}, 7]');
  // Renaming reads `id` of each entry, which would throw at null; the filter on reading drops null
  // and 7 first.
  expect(await vorlagenliste(ordner, 'eigenfilter').umbenennen('f1', 'Abend')).toEqual([
    { id: 'f1', name: 'Abend' },
  ]);
});

test('presets saved at once all arrive, the newest first and at most 200', async () => {
  const vorlagen = vorlagenliste(ordner, 'textvorlage');
  // All 201 start without waiting for one another, so a change based on an outdated list would
  // lose entries. The last goes to the front and the first, `t0`, falls off the end.
  await Promise.all(Array.from({ length: 201 }, (_, i) => vorlagen.speichern({ id: `t${i}`, name: `${i}` })));
  const liste = await vorlagen.umbenennen('t200', 'x'.repeat(80));
  expect(liste).toHaveLength(200);
  expect(liste[0]).toEqual({ id: 't200', name: 'x'.repeat(60) });
});

test('recent projects: the newest first, each once; those on a drive that is gone come back with it', async () => {
  const zuletzt = zuletztListe(ordner);
  const eintrag = (name: string) => ({ path: join(ordner.daten, name), name }) as never;
  for (let i = 0; i < 26; i++) {
    // The file has to exist, as the list leaves out projects that it can't find.
    await writeFile(join(ordner.daten, `p${i}`), '');
    await zuletzt.aufnehmen(eintrag(`p${i}`));
  }
  await rm(join(ordner.daten, 'p25'));
  const namen = (liste: { name: string }[]) => liste.map(({ name }) => name);
  // A save of another project answers with the list, too.
  expect(namen(await zuletzt.aufnehmen(eintrag('p9'))).slice(0, 2)).toEqual(['p9', 'p24']);
  // Of 26 entries `p25` is hidden and `p9` has only moved to the front, which leaves 25.
  expect(await zuletzt.lesen()).toHaveLength(25);
  await writeFile(join(ordner.daten, 'p25'), '');
  // The save of `p9` kept the hidden entry in the file, so `p25` returns to its old place ahead of
  // `p24`.
  expect(namen(await zuletzt.lesen()).slice(0, 3)).toEqual(['p9', 'p25', 'p24']);
});

test.each([
  [0, 1],
  [500, 200],
  ['viel', 8],
  [undefined, 8],
  [2.5, 2.5],
])('a cache limit of %s means %s GB', (gewuenscht, gb) => {
  // Numbers are clamped, 0 to 1 and 500 to 200; what gives no finite number becomes the default of
  // 8.
  expect(cacheGrenzeBytes({ cacheGrenzeGb: gewuenscht })).toBe(gb * 1024 ** 3);
});

test('a setting that somebody has written in a wrong form counts as not set; what is unknown stays', async () => {
  const falsch = {
    updateQuelle: {},
    exportOrdner: 4,
    standardFormat: 'Breit',
    wortschatz: [{}],
    kuenftig: [1],
  };
  await writeFile(settingsFile(ordner), JSON.stringify({ ...falsch, autoSekunden: 10 }));
  const { wortschatz, ...werte } = await readSettings(ordner);
  // No default exists for `wortschatz`, so a refused value leaves it undefined.
  expect(wortschatz).toBeUndefined();
  expect(werte).toMatchObject({
    updateQuelle: '',
    exportOrdner: '/dokumente',
    autoSekunden: 10,
    kuenftig: [1],
  });
  expect(werte.standardFormat).toBe('YouTube 1080p 30');
});

test('unreadable settings give the defaults', async () => {
  await writeFile(settingsFile(ordner), 'kein JSON');
  expect((await readSettings(ordner)).cacheGrenzeGb).toBe(8);
});
