/*
 * Checks which update a folder offers and how parts become one file. The search tests lay down
 * files, often empty ones, because a whole file is judged by its name alone; parts need a readable
 * description and must all be there. The joining tests compare the complete folder listing
 * afterwards, so a lost part or a leftover `.zusammen` file would show. System and kind of
 * installation are passed in, which keeps the results independent of the machine that runs the
 * tests.
 */
import { createHash } from 'node:crypto';
import { chmodSync, readdirSync, readFileSync, rmSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, test } from 'vitest';
import { probeordner } from '../../tests/probeordner.ts';
import { nurEigene, sucheImOrdner } from './suche.ts';
import { setzeZusammen } from './teile.ts';

const { hier, anlegen, lesen } = probeordner();
const WINDOWS = { system: 'win32', installiert: true } as const;

/** Lays down the parts of an update and their description. */
function teile(ort: string, felder: object, namen = ['velmo-1.teil', 'velmo-2.teil']): string {
  // `namen` are the files really laid down, while the description lists its own `teile`; giving
  // different ones makes parts go missing. Each file holds six bytes, so two of them join to 12.
  namen.forEach((name, i) => void anlegen(join(ort, name), `Teil ${i + 1}`));
  const vorgabe = { ziel: 'Velmo-Setup-2.4.0.exe', teile: ['velmo-1.teil', 'velmo-2.teil'] };
  return anlegen(join(ort, 'Velmo-2.4.0.teile.json'), JSON.stringify({ ...vorgabe, ...felder }));
}

describe('the search', () => {
  // An archive with a "v" is for running from the sources: 2.6 wins on Windows when not installed,
  // yet an installed Windows gets 2.5.0 and an installed Mac its older 2.3.9.
  test.each<[NodeJS.Platform, boolean, string | null]>([
    ['win32', true, 'velmo-setup-2.5.0.exe'],
    ['win32', false, 'velmo-v2.6.zip'],
    ['darwin', true, 'Velmo-2.3.9.dmg'],
    ['linux', false, 'velmo-v2.6.zip'],
    ['linux', true, null],
  ])('on %s, installed %s, offers the newest version that fits: %s', async (system, installiert, name) => {
    for (const datei of [
      'Velmo-Setup-2.4.0.exe',
      'velmo-setup-2.5.0.exe',
      'velmo-v2.6.zip',
      'Velmo-2.3.9.dmg',
    ])
      anlegen(datei, '');
    const fund = await sucheImOrdner(hier(), '2.3.0', { system, installiert });
    expect(fund?.name ?? null).toBe(name);
  });

  test('takes the archive that a release makes of its sources, where the program runs from them', async () => {
    anlegen('velmo-9.9.9.zip', '');
    const fund = (installiert: boolean) => sucheImOrdner(hier(), '2.3.0', { system: 'linux', installiert });
    expect(await fund(false)).toMatchObject({ version: '9.9.9', art: 'zip' });
    expect(await fund(true)).toBeNull();
  });

  test('offers nothing when the running version is the newest, or the folder can’t be read', async () => {
    anlegen('velmo-setup-2.5.0.exe', '');
    // The same version isn't an update: the comparison must come out above zero.
    expect(await sucheImOrdner(hier(), '2.5.0', WINDOWS)).toBeNull();
    expect(await sucheImOrdner(hier('fehlt'), '1.0.0', WINDOWS)).toBeNull();
  });

  test('takes a whole file before parts of its version, and no parts that are incomplete or for another system', async () => {
    teile('Velmo-Teile', {});
    expect(await sucheImOrdner(hier(), '2.3.0', WINDOWS)).toMatchObject({ art: 'teile', version: '2.4.0' });
    expect(await sucheImOrdner(hier(), '2.3.0', { system: 'darwin', installiert: true })).toBeNull();
    anlegen('velmo-setup-2.4.0.exe', '');
    // Makes the whole file far older than the parts, so it can win only if the kind is compared
    // before the time.
    utimesSync(hier('velmo-setup-2.4.0.exe'), 1, 1);
    expect(await sucheImOrdner(hier(), '2.3.0', WINDOWS)).toMatchObject({ art: 'exe' });
    rmSync(hier('velmo-setup-2.4.0.exe'));
    rmSync(hier('Velmo-Teile', 'velmo-2.teil'));
    expect(await sucheImOrdner(hier(), '2.3.0', WINDOWS)).toBeNull();
  });
});

test('the search leaves out folders where other users may lay a file', async () => {
  // The sticky bit in 0o1777 stops others from deleting files, not from adding them; the write bit
  // for others (0o002) is set in both refused modes.
  for (const [name, rechte] of Object.entries({ eigen: 0o755, offen: 0o777, klebrig: 0o1777 })) {
    anlegen(join(name, 'velmo-v9.0.zip'), '');
    chmodSync(hier(name), rechte);
  }
  const ordner = ['eigen', 'offen', 'klebrig', 'fehlt'].map((name) => hier(name));
  expect(await nurEigene(ordner)).toEqual([hier('eigen')]);
});

describe('parts', () => {
  // In capitals on purpose: the description's checksum is lowercased on reading, as the computed
  // one is in small letters.
  const md5 = createHash('md5').update('Teil 1Teil 2').digest('hex').toUpperCase();
  const setzen = (felder: object, namen?: string[]) =>
    setzeZusammen(teile('', felder, namen), () => {}, { system: 'win32' });

  test('become the file that they are checked against', async () => {
    const { pfad, teileEntfernen } = await setzen({ groesse: 12, md5 });
    expect(readFileSync(pfad, 'utf8')).toBe('Teil 1Teil 2');
    // Both parts and the description go, since size and checksum were given and the names begin
    // with `velmo`.
    await teileEntfernen();
    expect(readdirSync(hier())).toEqual(['Velmo-Setup-2.4.0.exe']);
  });

  // Size 13 fails against the 12 bytes written, and `X` is no hex digit, so that checksum can
  // never match. The damaged ones are refused on reading: a target with a wrong ending, a part
  // that equals the target apart from case, one that takes the name of the temporary file, and
  // names that are only dots. `../Fotos.zip` is cut to `Fotos.zip`, which then meets the user's
  // own file.
  test.each<[string, object]>([
    ['Die Teile sind unvollständig (Größe stimmt nicht).', { groesse: 13 }],
    ['Die Prüfsumme stimmt nicht - ein Teil ist beschädigt.', { md5: md5.replace(/^./, 'X') }],
    ['Diese Teile sind für den Mac, nicht für Windows.', { system: 'darwin' }],
    ['Es fehlen Teile: c, d', { teile: ['velmo-1.teil', 'c', 'd'] }],
    ['beschädigt', { ziel: 'velmo-1.teil' }],
    ['beschädigt', { ziel: 'Velmo.exe', teile: ['velmo-1.teil', 'velmo.EXE'] }],
    ['beschädigt', { ziel: 'Velmo.exe', teile: ['velmo-1.teil', 'Velmo.exe.zusammen'] }],
    ['beschädigt', { ziel: '..' }],
    ['beschädigt', { teile: ['velmo-1.teil', '..'] }],
    ['„Fotos.zip" gibt es in diesem Ordner schon.', { ziel: '../Fotos.zip' }],
  ])('%s – and nothing is gone', async (satz, felder) => {
    anlegen('Fotos.zip', 'Urlaub');
    await expect(setzen(felder)).rejects.toThrow(satz);
    expect(readdirSync(hier())).toEqual([
      'Fotos.zip',
      'Velmo-2.4.0.teile.json',
      'velmo-1.teil',
      'velmo-2.teil',
    ]);
    expect(lesen('Fotos.zip')).toBe('Urlaub');
  });

  test('never take a file of the user’s with them, and stay when nothing could be checked', async () => {
    // `Brief.txt` is joined like any part, but its name doesn't begin with `velmo`, so it outlives
    // the removal.
    const mitBrief = ['velmo-1.teil', 'Brief.txt'];
    await (await setzen({ groesse: 12, teile: mitBrief }, mitBrief)).teileEntfernen();
    expect(readdirSync(hier())).toEqual(['Brief.txt', 'Velmo-Setup-2.4.0.exe']);
    // The target from the step before still lies there and is replaced, as its name begins with
    // `Velmo`. With neither size nor checksum given, `teileEntfernen` returns without deleting.
    await (await setzen({})).teileEntfernen();
    expect(readdirSync(hier())).toContain('velmo-2.teil');
  });
});
