/*
 * Checks, against a host that keeps its record in memory, that a changed setting shows before it
 * is stored, outlasts overlapping writes and goes back when storing fails.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import { einstellungenLesen, einstellungenSchreiben, einstellungsStore } from './einstellungsstand.ts';

const velmo = vi.hoisted(() => ({
  datei: {} as Partial<Einstellungswerte>,
  weg: false,
  settingsGet: async () => ({ ...velmo.datei }),
  settingsSet: async (werte: Partial<Einstellungswerte>) => {
    // The new seconds double as the delay: 30 waits 30 ms, while a change without them waits next
    // to nothing, so the write begun second ends first.
    await new Promise((weiter) => setTimeout(weiter, werte.autoSekunden));
    if (velmo.weg) throw new Error('Der Datenträger ist voll.');
    Object.assign(velmo.datei, werte);
    return true;
  },
}));
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));

beforeEach(async () => {
  velmo.datei = { autoSpeichern: true, autoSekunden: 4 };
  await einstellungenLesen();
});

test('changes one after another all show at once and none takes another back', async () => {
  const langsam = einstellungenSchreiben({ autoSekunden: 30 });
  const schnell = einstellungenSchreiben({ autoSpeichern: false });
  const beide = { autoSekunden: 30, autoSpeichern: false };
  expect(einstellungsStore.getState()).toEqual(beide);
  // The record still holds 4 seconds here. The reading that follows this write is dropped because
  // the slower one is still open.
  await schnell;
  expect(einstellungsStore.getState()).toEqual(beide);
  await langsam;
  expect(einstellungsStore.getState()).toEqual(beide);
  expect(velmo.datei).toEqual(beide);
});

test('a change that could not be stored goes back and says so', async () => {
  velmo.weg = true;
  // The store shows 10 at first. The rejection comes only after the settings were read again, so 4
  // is back by then.
  await expect(einstellungenSchreiben({ autoSekunden: 10 })).rejects.toThrow('voll');
  expect(einstellungsStore.getState()?.autoSekunden).toBe(4);
});
