/*
 * Drives the crash log against a temporary data folder and reads back what lies there. The fake
 * window only collects the handlers that wachen registers, so that the test can fire crashes
 * itself.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { Benutzerordner, Fenster } from '../schale/schale.ts';
import { eintrag, HOECHSTENS_BYTES, protokollLesen, schreiben, wachen } from './absturz.ts';

const ort = () => ({
  fassung: { name: 'Chromium', version: '156', motor: 'Blink', motorVersion: '156' },
  ordner: { daten: mkdtempSync(join(tmpdir(), 'velmo-absturz-')) } as Benutzerordner,
});

test('a lost window leaves an entry that tells why, and the report names the log', () => {
  const hier = ort();
  const hoerer: Record<string, (...daten: never[]) => void> = {};
  const fenster = { auf: (art: string, tun: never) => (hoerer[art] = tun) } as unknown as Fenster;
  const berichte: string[] = [];
  wachen(hier, fenster, (_art, text, pfad) => berichte.push(text, pfad));
  hoerer.absturz!(...(['oom', 137] as never[]));
  // An empty reason becomes 'unbekannt' and a null code is left out, so the line ends right after
  // the reason.
  hoerer.absturz!(...(['', null] as never[]));
  const { text, pfad, da } = protokollLesen(hier);
  expect(da).toBe(true);
  expect(text).toMatch(/ABSTURZ · dem Fenster ist der Speicher ausgegangen[\s\S]*Grund: oom · Code 137/);
  expect(text).toMatch(/das Fenster ist weg \(unbekannt\)[\s\S]*Grund: unbekannt\n/);
  expect(berichte).toContain(pfad);
  rmSync(hier.ordner.daten, { recursive: true });
});

test('the log is cut to its later half when it grows too long, and never fails', () => {
  const hier = ort();
  const pfad = join(hier.ordner.daten, 'absturz-protokoll.txt');
  // Exactly at the limit of 262,144 bytes, which alone isn't cut; the entry appended next takes it
  // over, and about 131,000 characters stay, with START at their end.
  writeFileSync(pfad, 'a'.repeat(HOECHSTENS_BYTES));
  schreiben(hier, eintrag(hier, 'START'));
  const text = readFileSync(pfad, 'utf8');
  expect(text.length).toBeLessThan(HOECHSTENS_BYTES * 0.6);
  expect(text).toContain('START');
  // On Unix systems /dev/null is no folder, so making the path fails, and schreiben has to swallow
  // that.
  expect(() => schreiben({ ...hier, ordner: { ...hier.ordner, daten: '/dev/null/x' } }, 'x')).not.toThrow();
  rmSync(hier.ordner.daten, { recursive: true });
});
