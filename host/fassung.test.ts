/*
 * Writes small package descriptions into throwaway folders and checks the version text built from
 * them, with and without a status.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { anzeige } from './fassung.ts';

// An empty offered version counts as none, so the third row falls back to the package's own 5.9.0.
test.each([
  [{ version: '5.9.0', velmoStatus: 'beta' }, undefined, 'Beta 5.9.0'],
  [{ version: '5.9.0', velmoStatus: 'beta' }, '6.0.1', 'Beta 6.0.1'],
  [{ version: '5.9.0', velmoStatus: ' rc ' }, '', 'Rc 5.9.0'],
  [{ version: '5.9.0' }, undefined, '5.9.0'],
  [{}, undefined, '0.0.0'],
])('the package %o and the version %s read %s', (paket, fassung, erwartet) => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-fassung-'));
  writeFileSync(join(ordner, 'package.json'), JSON.stringify(paket));
  expect(anzeige(fassung, ordner)).toBe(erwartet);
  rmSync(ordner, { recursive: true });
});
