/*
 * Checks against a real temporary folder that start folders are kept by sort and survive a new
 * instance.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { dialoganfaenge } from './anfaenge.ts';

it('a dialog begins where the last one of its sort ended, also after a restart, unless that folder is gone', async () => {
  const daten = mkdtempSync(join(tmpdir(), 'velmo-dialoge-'));
  onTestFinished(() => rmSync(daten, { recursive: true }));
  const karte = join(daten, 'Karte');
  mkdirSync(karte);
  await dialoganfaenge(daten, '/dokumente').merken('Medien', join(karte, 'Film.mp4'));

  // A second instance stands for the restart: it can know the folder only from disk. 'Projekt' was
  // never stored and gets the fallback, as does 'Medien' once its folder is deleted.
  const anfaenge = dialoganfaenge(daten, '/dokumente');
  expect(await anfaenge.ordner('Medien')).toBe(karte);
  expect(await anfaenge.ordner('Projekt')).toBe('/dokumente');
  rmSync(karte, { recursive: true });
  expect(await anfaenge.ordner('Medien')).toBe('/dokumente');
});
