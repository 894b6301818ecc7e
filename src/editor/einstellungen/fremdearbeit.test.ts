import { expect, test } from 'vitest';
import verzeichnis from '../../../package-lock.json' with { type: 'json' };
import { fremdeArbeit, PAKETE } from './fremdearbeit.ts';

test('every package that is shipped is named with its installed version and its own licence', () => {
  const pakete: Record<string, { version?: string; license?: string }> = verzeichnis.packages;
  expect(Object.keys(PAKETE).sort()).toEqual(Object.keys(verzeichnis.packages[''].dependencies).sort());
  const liste = fremdeArbeit('', '');
  for (const [paket, { name, lizenz }] of Object.entries(PAKETE)) {
    const { version, license = lizenz } = pakete[`node_modules/${paket}`]!;
    expect(liste.find((einer) => einer.name === name)).toMatchObject({ fassung: version, lizenz: license });
  }
});
