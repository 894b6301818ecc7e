/*
 * Reckons the room for a film's sound from made-up pieces without real sound, then holds it
 * against the free space of the real temporary folder.
 */
import { statfsSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { expect, test } from 'vitest';
import type { Tonstueck } from './mischung.ts';
import { tonplatz, tonplatzPruefen } from './tonplatz.ts';

const RATE = 48_000;
const stueck = (i: number, sekunden: number, imTempo = false): Tonstueck => ({
  ab: i * sekunden * RATE,
  laenge: sekunden * RATE,
  ...{ eingabe: [], filter: [] },
  ...(imTempo && { eigene: { datei: '', bereiten: async () => {} } }),
});
const schnitt = (anzahl: number, sekunden: number, imTempo = false) =>
  Array.from({ length: anzahl }, (_, i) => stueck(i, sekunden, imTempo));

test('an export that has no room for its sound says so at once', async () => {
  // What one run mixes straight from its files needs none.
  expect(tonplatz(schnitt(12, 180))).toBe(0);
  // 45 sounds of one second at 2 bytes a sample are at most 4.32 MB; the silence between them must
  // not count.
  const geraeusche = Array.from({ length: 45 }, (_, i) => ({ ...stueck(0, 1), ab: i * 160 * RATE }));
  expect(tonplatz(geraeusche) / 1e6).toBeLessThan(5);
  const stunden = schnitt(1500, 4.8);
  expect(tonplatz(stunden) / 1e6).toBeGreaterThan(600);
  // Passes only where the temporary folder has those more than 600 MB free.
  await tonplatzPruefen(stunden, `${tmpdir()}/ton`);

  const { bavail, bsize } = statfsSync(tmpdir());
  // At 8 raw bytes a sample, each piece alone would fill the free space.
  const zuLang = schnitt(2, (bavail * bsize) / RATE / 8, true);
  await expect(tonplatzPruefen(zuLang, `${tmpdir()}/ton`)).rejects.toThrow(
    /^Auf dem Laufwerk sind nur .* frei/,
  );
});
