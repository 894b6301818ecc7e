/*
 * Runs the trim on real files of 100 bytes whose age is set through their timestamps, then looks
 * at what is left in the folder. The first tests hand that folder straight to the trim; later ones
 * point the environment at it, so that the cache folder is found by the usual search. Most limits
 * are 1 byte, which makes the target 0: whatever is neither young nor spared has to go. The last
 * test covers the search itself, with the usual names already taken.
 */
import {
  chownSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  rmSync,
  statSync,
  symlinkSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cacheDir } from './cache.ts';
import { cacheAufraeumen, cacheBegrenzen, cacheSchonen } from './cachegrenze.ts';

const MINUTE = 60_000;
let ordner = '';
beforeEach(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-test-cache-'));
});
afterEach(() => rmSync(ordner, { recursive: true, force: true }));

function datei(name: string, alterMs: number): void {
  writeFileSync(join(ordner, name), Buffer.alloc(100));
  // Both times are set, because the later of access and modification counts as the last use.
  const zeit = new Date(Date.now() - alterMs);
  utimesSync(join(ordner, name), zeit, zeit);
}

it('deletes what was unused longest until a tenth of the limit is free again', async () => {
  // Ages fall from 20 minutes for d00 to 9 for d11, so the names sort from oldest to youngest.
  for (let i = 0; i < 12; i += 1) datei(`d${String(i).padStart(2, '0')}`, (20 - i) * MINUTE);
  // The target is 900, nine tenths of the limit: d00, d01 and d02 go, and the loop stops there.
  expect(await cacheAufraeumen(1000, MINUTE, ordner)).toEqual({ vorher: 1200, nachher: 900, geloescht: 3 });
  expect(readdirSync(ordner)[0]).toBe('d03');
  // 900 is above no limit now, so the gap left by the first trim saves a second one.
  expect(await cacheAufraeumen(1000, MINUTE, ordner)).toEqual({ vorher: 900, nachher: 900, geloescht: 0 });
});

it('spares what was just used and what was drawn for an export', async () => {
  for (const name of ['export-abc1', 'bibliothek']) {
    mkdirSync(join(ordner, name));
    datei(`${name}/bild`, 9 * MINUTE);
  }
  datei('alt', 9 * MINUTE);
  datei('jung', 0);
  // The picture in the export folder isn't even counted: 300 is the library picture, alt and jung.
  // The first two go, and jung ends the loop because it is younger than a minute.
  expect(await cacheAufraeumen(1, MINUTE, ordner)).toEqual({ vorher: 300, nachher: 100, geloescht: 2 });
  expect(readdirSync(ordner, { recursive: true }).sort()).toEqual([
    'bibliothek',
    'export-abc1',
    'export-abc1/bild',
    'jung',
  ]);
  // A folder that can't be listed counts as empty.
  expect(await cacheAufraeumen(1, MINUTE, join(ordner, 'fehlt'))).toMatchObject({ geloescht: 0 });
});

it('also deletes what a clock that was ahead has dated in the future', async () => {
  // A time more than a minute ahead is taken as 0, which puts the file first in line instead of
  // making it look young.
  datei('vorgestellt', -400 * 24 * 60 * MINUTE);
  datei('jung', 0);
  await cacheAufraeumen(1, MINUTE, ordner);
  expect(readdirSync(ordner)).toEqual(['jung']);
});

it('keeps what somebody still needs, until nobody does', async () => {
  for (const name of ['alt', 'kopie', 'auftrag']) datei(name, 9 * MINUTE);
  cacheSchonen('projekt', [join(ordner, 'kopie')]);
  cacheSchonen('export', [join(ordner, 'auftrag')]);
  await cacheAufraeumen(1, MINUTE, ordner);
  expect(readdirSync(ordner)).toEqual(['auftrag', 'kopie']);
  // An empty list drops only this caller's entry; the next call replaces the other caller's list,
  // so the old copy loses its protection too.
  cacheSchonen('export', []);
  cacheSchonen('projekt', [join(ordner, 'andere')]);
  await cacheAufraeumen(1, MINUTE, ordner);
  expect(readdirSync(ordner)).toEqual([]);
});

it('the limit spares the previews of the last projects, and at a start their working copies', async () => {
  vi.stubEnv('XDG_CACHE_HOME', ordner);
  const TAG = 24 * 60 * MINUTE;
  // Closed to others, or the search would pass over this folder and take another name.
  mkdirSync(join(ordner, 'velmo-cache'), { mode: 0o700 });
  datei('velmo-cache/px6_zuletzt.mp4', 90 * TAG);
  datei('velmo-cache/px6_davor.mp4', 100 * TAG);
  datei('velmo-cache/px6_halb.teil.mp4', 90 * TAG);
  datei('velmo-cache/pc5_gehoert.raw', 90 * TAG);
  datei('velmo-cache/px6_alt.mp4', 200 * TAG);
  datei('velmo-cache/th4_bild.jpg', 100 * TAG);
  datei('velmo-cache/th4_alt.jpg', 200 * TAG);
  // The newest whole copy is 90 days old, so the window reaches back to 120 days: what is 100 days
  // old stays, what is 200 goes. The half file and the raw sound go despite their 90 days, as
  // neither is ever spared.
  await cacheBegrenzen(1, true);
  expect(readdirSync(cacheDir())).toEqual(['px6_davor.mp4', 'px6_zuletzt.mp4', 'th4_bild.jpg']);
  // Without the second argument copies are no longer spared, but they still set the window that
  // keeps the picture.
  await cacheBegrenzen(1);
  expect(readdirSync(cacheDir())).toEqual(['th4_bild.jpg']);
  // The plain trim knows nothing of that window and takes the picture as well.
  await cacheAufraeumen(1);
  expect(readdirSync(cacheDir())).toEqual([]);
  vi.unstubAllEnvs();
});

it('two copies that need room at once leave the previews alone', async () => {
  vi.stubEnv('XDG_CACHE_HOME', ordner);
  mkdirSync(join(ordner, 'velmo-cache'), { mode: 0o700 });
  const bilder = Array.from({ length: 50 }, (_, i) => `th4_${i + 10}.jpg`);
  for (const bild of bilder) datei(`velmo-cache/${bild}`, 60 * MINUTE);
  datei('velmo-cache/px6_alt.mp4', 90 * MINUTE);
  // Either run may find the copy already gone. It must then go by the newest preview or skip the
  // failed deletion, not turn to the previews for room.
  await Promise.all([cacheBegrenzen(1), cacheBegrenzen(1)]);
  expect(readdirSync(cacheDir()).sort()).toEqual(bilder);
  vi.unstubAllEnvs();
});

it.skipIf(process.platform === 'win32').each<[string, (pfad: string) => void]>([
  ['a folder open to others', (pfad) => mkdirSync(pfad, { mode: 0o755 })],
  ['a link to a folder', (pfad) => symlinkSync(mkdtempSync(join(ordner, 'ziel-')), pfad)],
  ['a link to nowhere', (pfad) => symlinkSync(join(ordner, 'nirgends'), pfad)],
  ['a file', (pfad) => writeFileSync(pfad, '')],
  ...(process.getuid?.() === 0
    ? ([
        [
          'a folder of another user',
          (pfad) => {
            mkdirSync(pfad, { mode: 0o700 });
            // Only root may give a folder away, hence the condition around this case.
            chownSync(pfad, 4711, 4711);
          },
        ],
      ] satisfies [string, (pfad: string) => void][])
    : []),
])('never uses %s as its cache, whoever put it there', (_was, anlegen) => {
  // With both places the same, just two names are left to try: the plain one and the one with the
  // user's number.
  for (const ort of ['TMPDIR', 'XDG_CACHE_HOME']) vi.stubEnv(ort, ordner);
  const ich = process.getuid?.();
  anlegen(join(ordner, 'velmo-cache'));
  expect(cacheDir()).toBe(join(ordner, `velmo-cache-${ich}`));
  rmSync(join(ordner, `velmo-cache-${ich}`), { recursive: true });
  anlegen(join(ordner, `velmo-cache-${ich}`));
  // Both names are taken now, so a folder with a random ending is made.
  const eigener = cacheDir();
  // 0o40000 marks a directory, and 0o700 leaves it to its owner alone.
  expect(statSync(eigener)).toMatchObject({ uid: ich, mode: 0o40700 });
  // The random folder is remembered; otherwise each call would make another and nothing cached
  // would be found again.
  expect(cacheDir()).toBe(eigener);
  vi.unstubAllEnvs();
});
