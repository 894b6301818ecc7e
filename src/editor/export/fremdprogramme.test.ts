/*
 * Runs `tonspurenEinzeln` through the real export code down to a fake host, which records the
 * orders it gets. The first test compares the lengths of the ordered files; the second has the
 * host refuse an order and looks at what the editor then knows about its files.
 */
import { expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../../lib/clip/bauen.ts';
import { filmlaenge } from '../../lib/export/filmplan.ts';
import type { ExportNutzlast } from '../../lib/export/nutzlast.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';

/**
 * Shared by the tests of this file. The first one compares the whole list, so no order may be
 * recorded before it.
 */
const bestellt: ExportNutzlast[] = [];
const velmo = {
  chooseFolder: async () => '/ton',
  // No file exists yet, so the question about overwriting doesn't come up.
  gibtEs: async () => false,
  // Reports each path it is asked about as missing, which the second test builds on.
  fehlende: async (pfade: string[]) => pfade,
  exportVorbereiten: async () => 'ordner',
  onExportProgress: () => () => {},
  startExport: async (nutzlast: ExportNutzlast): Promise<{ ok: boolean; fehler?: string }> => {
    bestellt.push(nutzlast);
    return { ok: true };
  },
  cancelExport: async () => {},
};
// Vitest moves this call to the top, but the factory runs when the module is first loaded. The
// modules that need the bridge are therefore imported below, once `velmo` exists.
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));
const { tonspurenEinzeln } = await import('./fremdprogramme.ts');
const { editorStore } = await import('../store/store.ts');
const { fehlendeStore } = await import('../medien/fehlendestore.ts');

test('the sound files of all tracks are as long as the film, whichever track plays alone just now', async () => {
  const leer = neuesProjekt('Film');
  const ton = medium('ton', 'audio');
  const clip = (trackId: string, start: number) =>
    neuerClip({ type: 'media', assetId: 'ton', trackId, label: '', color: '', start, out: 2 });
  // Track a1 plays alone. Were that kept for the export, a2 would count as silent and get no file.
  const projekt = {
    ...leer,
    assets: { ton },
    clips: [clip('a1', 0), clip('a2', 7)],
    tracks: leer.tracks.map((spur) => ({ ...spur, solo: spur.id === 'a1' })),
  };
  const ergebnis = await tonspurenEinzeln(projekt, {
    signal: new AbortController().signal,
    melden: () => {},
  });
  expect(ergebnis?.text).toContain('sie sind gleich lang');
  // The last clip starts at 7 and lasts 2, so the film ends at 9 seconds: 90 frames at 10 per
  // second. Track a1 gets 90 as well, though its own clip ends at 2.
  expect(bestellt.map((nutzlast) => [nutzlast.output.nurSpur, filmlaenge(nutzlast, 10)])).toEqual([
    ['a1', 90],
    ['a2', 90],
  ]);
});

test('a file for which an export is refused is known to be missing', async () => {
  const ton = medium('ton', 'audio');
  const clip = neuerClip({
    type: 'media',
    assetId: 'ton',
    trackId: 'a1',
    label: '',
    color: '',
    start: 0,
    out: 2,
  });
  const projekt = { ...neuesProjekt('Film'), assets: { ton }, clips: [clip] };
  editorStore.getState().loadProject(projekt, null);
  // The spy sits on the very object that the mocked bridge hands out, so the export code meets it.
  // It refuses once.
  vi.spyOn(velmo, 'startExport').mockResolvedValueOnce({ ok: false, fehler: 'Die Datei ist weg.' });
  const begleitung = { signal: new AbortController().signal, melden: () => {} };
  await expect(tonspurenEinzeln(projekt, begleitung)).rejects.toThrow('Die Datei ist weg.');
  // Polled, because the missing files may become known only after the export has been rejected.
  await expect.poll(() => [...fehlendeStore.getState().ids]).toEqual(['ton']);
});
