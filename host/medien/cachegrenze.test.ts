import { chownSync, mkdirSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cacheDir } from './cache.ts';
import { cacheAufraeumen } from './cachegrenze.ts';

const MINUTE = 60_000;
let ordner = '';
beforeEach(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-test-cache-'));
});
afterEach(() => rmSync(ordner, { recursive: true, force: true }));

function datei(name: string, alterMs: number): void {
  writeFileSync(join(ordner, name), Buffer.alloc(100));
  const zeit = new Date(Date.now() - alterMs);
  utimesSync(join(ordner, name), zeit, zeit);
}

it('deletes what was unused longest until a tenth of the limit is free again', async () => {
  for (let i = 0; i < 12; i += 1) datei(`d${String(i).padStart(2, '0')}`, (20 - i) * MINUTE);
  expect(await cacheAufraeumen(1000, MINUTE, ordner)).toEqual({ vorher: 1200, nachher: 900, geloescht: 3 });
  expect(readdirSync(ordner)[0]).toBe('d03');
  expect(await cacheAufraeumen(1000, MINUTE, ordner)).toEqual({ vorher: 900, nachher: 900, geloescht: 0 });
});

it('spares what was just used and whatever lies in folders', async () => {
  mkdirSync(join(ordner, 'maske'));
  datei('maske/bild', 9 * MINUTE);
  datei('alt', 9 * MINUTE);
  datei('jung', 0);
  expect(await cacheAufraeumen(1, MINUTE, ordner)).toEqual({ vorher: 200, nachher: 100, geloescht: 1 });
  expect(readdirSync(ordner, { recursive: true }).sort()).toEqual(['jung', 'maske', 'maske/bild']);
  expect(await cacheAufraeumen(1, MINUTE, join(ordner, 'fehlt'))).toMatchObject({ geloescht: 0 });
});

it.runIf(process.getuid?.() === 0)('leaves the cache of another user alone and takes one of its own', () => {
  vi.stubEnv('TMPDIR', ordner);
  expect(cacheDir()).toBe(join(ordner, 'velmo-cache'));
  chownSync(join(ordner, 'velmo-cache'), 4711, 4711);
  expect(cacheDir()).toBe(join(ordner, 'velmo-cache-0'));
  vi.unstubAllEnvs();
});
