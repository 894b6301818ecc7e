/*
 * Runs saving, renaming, duplicating and packing on real files while some calls of
 * node:fs/promises are refused or steered, so that the ways around a refusal are used. The mock
 * also reaches the modules under test, whereas readdirSync comes from node:fs and shows what
 * really lies in the folder. rename and readdir pass through to the disk until a test queues an
 * answer, which the next call uses up.
 */
import { readdirSync } from 'node:fs';
import * as echte from 'node:fs/promises';
import { afterEach, expect, test, vi } from 'vitest';
import { probeordner } from '../../tests/probeordner.ts';
import { packen } from './packen.ts';
import { duplizieren, speichern, umbenennen } from './projektdatei.ts';

const { hier, anlegen, lesen } = probeordner();

/** A network folder as the file manager opens it: no rights, no links, no copies by the system. */
vi.mock('node:fs/promises', async (original) => {
  const fs = await original<typeof echte>();
  const verweigert = (code: string) => Object.assign(new Error(`${code}: not allowed`), { code });
  return {
    ...fs,
    open: async (...wie: Parameters<typeof fs.open>) => {
      const datei = await fs.open(...wie);
      // The refusal sits on the open file's handle; a chmod by path from the module would still
      // work.
      datei.chmod = () => Promise.reject(verweigert('ENOTSUP'));
      return datei;
    },
    link: () => Promise.reject(verweigert('ENOTSUP')),
    copyFile: () => Promise.reject(verweigert('ENOTSUP')),
    rename: vi.fn(fs.rename),
    readdir: vi.fn(fs.readdir),
  };
});
// Forgets the counted calls but keeps the real rename behind the spy; the last test counts from
// zero.
afterEach(() => vi.mocked(echte.rename).mockClear());

test('a project in a network folder is saved again and again, backed up, renamed, duplicated and packed', async () => {
  const pfad = hier('Film.velmoproj');
  const assets = { a: { name: 'Ton', path: anlegen('ton.mp3', 'ID3 Ton') } };
  for (let i = 1; i <= 3; i++) await speichern({ name: `Fassung ${i}`, assets }, pfad);
  // The second save found “Fassung 1” there and backed it up; the third found the program's own
  // last text and left the backup alone.
  expect(JSON.parse(lesen('Film.velmoproj.sicherung')).name).toBe('Fassung 1');

  const { path } = await umbenennen(pfad, 'Reise');
  await duplizieren(path);
  const packung = await packen(JSON.parse(lesen('Reise.velmoproj')), hier());
  expect(packung).toMatchObject({ dateien: 1, fehlt: 0 });
  expect(readdirSync(packung.ordner, { recursive: true })).toContain('Medien/ton.mp3');
  expect(readdirSync(hier()).filter((name) => name.startsWith('.'))).toEqual([]);
  expect(readdirSync(hier())).toEqual(expect.arrayContaining(['Reise.velmoproj', 'Reise Kopie.velmoproj']));
});

test('“urlaub” becomes “Urlaub” where letter case doesn’t count and both names find it', async () => {
  await speichern({ name: 'urlaub' }, hier('urlaub.velmoproj'));
  // A second file stands in for the second spelling, which the folder doesn't list.
  await speichern({ name: 'urlaub' }, hier('Urlaub.velmoproj'));
  // With this one listing, “Urlaub” can be found but isn't listed, so the rename takes both names
  // for one file instead of moving on to “Urlaub 2”.
  vi.mocked(echte.readdir).mockResolvedValueOnce(['urlaub.velmoproj'] as never);
  const neu = { path: hier('Urlaub.velmoproj'), name: 'Urlaub' };
  expect(await umbenennen(hier('urlaub.velmoproj'), 'Urlaub')).toEqual(neu);
  expect(readdirSync(hier())).toEqual(['Urlaub.velmoproj', 'urlaub.velmoproj.sicherung']);
});

test('a file that a virus scanner holds for a moment is still replaced', async () => {
  const besetzt = Object.assign(new Error('EPERM'), { code: 'EPERM' });
  // Four refusals, then the real rename: 4 + 1 = 5 calls.
  for (let i = 0; i < 4; i++) vi.mocked(echte.rename).mockRejectedValueOnce(besetzt);
  await speichern({ name: 'A' }, hier('Film.velmoproj'));
  expect(JSON.parse(lesen('Film.velmoproj')).name).toBe('A');
  expect(vi.mocked(echte.rename)).toHaveBeenCalledTimes(5);
});
