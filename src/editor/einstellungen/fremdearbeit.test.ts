/*
 * Holds the credits against the lock file and the model list, so that neither a package nor a
 * model can be added or dropped unnoticed.
 */
import { expect, test } from 'vitest';
import verzeichnis from '../../../package-lock.json' with { type: 'json' };
import { DATEIEN, NICHT_GEWERBLICH } from '../../lib/modellbestand/dateien.ts';
import { fremdeArbeit, PAKETE } from './fremdearbeit.ts';
import { FREMDE_MODELLE } from './fremdemodelle.ts';

test('every package that is shipped is named with its installed version and its own licence', () => {
  const pakete: Record<string, { version?: string; license?: string }> = verzeichnis.packages;
  // Both sides are sorted, since only the names count; the entry under '' is the project itself.
  expect(Object.keys(PAKETE).sort()).toEqual(Object.keys(verzeichnis.packages[''].dependencies).sort());
  const liste = fremdeArbeit('', '');
  for (const [paket, { name, lizenz }] of Object.entries(PAKETE)) {
    // Where the lock file states no licence, the one from `PAKETE` stands in.
    const { version, license = lizenz } = pakete[`node_modules/${paket}`]!;
    expect(liste.find((einer) => einer.name === name)).toMatchObject({ fassung: version, lizenz: license });
  }
});

test('every model that is fetched is named, and says so when it forbids commercial use', () => {
  expect(FREMDE_MODELLE.flatMap(({ modelle }) => modelle).sort()).toEqual(Object.keys(DATEIEN).sort());
  const verboten = FREMDE_MODELLE.filter(({ lizenz }) => lizenz.includes('nicht gewerblich'));
  // Not sorted: the order must match too.
  expect(verboten.flatMap(({ modelle }) => modelle)).toEqual([...NICHT_GEWERBLICH]);
});
