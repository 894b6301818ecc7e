/*
 * Checks which films still get a working copy when the drive is nearly full. Free space comes from
 * a mock, so the test sets the number itself and no real drive has to fill up.
 */
import { readdirSync } from 'node:fs';
import { afterAll, expect, test, vi } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { keinPlatz } from '../ablage/fehlertext.ts';
import { freierPlatz } from '../dateien/freierplatz.ts';
import { proxy } from './arbeitskopie.ts';

vi.mock('../dateien/freierplatz.ts', () => ({ freierPlatz: vi.fn() }));
const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

test('a long film leaves the last room of a drive to the copies of short ones, and gets its own once there is more', async () => {
  const kurz = machen('kurz.mkv', ...testbild('320x180', 4), '-c:v', 'mpeg2video');
  const lang = machen('lang.mkv', ...testbild('64x36', 620, 5), '-c:v', 'mpeg2video');
  const kopie = (datei: string) => proxy(datei, 'video', async () => 2 ** 33);
  vi.mocked(freierPlatz).mockResolvedValue(5e8);
  // The same 500 MB must turn away the film of 620 seconds and still admit the one of 4 seconds.
  expect(keinPlatz(await kopie(lang).catch((fehler) => fehler))).toBe(true);
  // A refused copy may not leave a partial file in the cache folder.
  expect(readdirSync(pfad('velmo-cache'))).toEqual([]);
  expect(await kopie(kurz)).toContain('px6_');

  vi.mocked(freierPlatz).mockResolvedValue(5e9);
  expect(await kopie(lang)).toContain('px6_');
});
