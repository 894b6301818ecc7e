/*
 * Runs the record store against mocked measuring tools and a tiny file on disk, so that calls can
 * be counted without decoding media. Each test builds its own store, while all share one folder
 * and file. Results are checked through the records, the store's counters and the reports made
 * from them.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Aktenoptionen } from '../../../src/lib/medien/typen.ts';
import type { Bewegungsbilder } from '../bewegung/speicher.ts';
import { AKTEN_HOECHSTENS, erstelleAkten, type Messwerke } from './akte.ts';
import { akteBericht, bewegungsverlauf } from './bericht.ts';

let ordner = '';
let datei = '';
beforeAll(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-test-akte-'));
  datei = join(ordner, 'film.mp4');
});
afterAll(() => rmSync(ordner, { recursive: true, force: true }));
// One test overwrites the file, so each starts again from the same content.
beforeEach(() => writeFileSync(datei, 'film'));

const LAUT = { lufs: -14, stumm: false, bereich: 3, spitze: -1 };
const TON = { schritt: 0.25, von: 0, rms: [0.1, 0.2], spitze: [0.3, 0.4], zcr: [1, 2], f0: [0, 200] };

/** Two seconds whose cells all change by 2, and by 64 at one second. */
const bewegung = (fps: number): Bewegungsbilder => ({
  bilder: Array.from({ length: fps * 2 }, (_, i) => new Uint8Array(64 * 36).fill(i + 1 === fps ? 64 : 2)),
  gb: 64,
  gh: 36,
  fps,
});

/**
 * Overrides come last, so a test's own mock replaces the default both in the store and in what is
 * returned for counting.
 */
function aktenMit(werke: Partial<Messwerke> = {}) {
  const alle = {
    lautheit: vi.fn<Messwerke['lautheit']>(async () => LAUT),
    tonProfil: vi.fn<Messwerke['tonProfil']>(async () => TON),
    stilleFinden: vi.fn<Messwerke['stilleFinden']>(async () => []),
    bewegungBilder: vi.fn<Messwerke['bewegungBilder']>(async (...[, , , , , fps]) => bewegung(fps ?? 4)),
    ...werke,
  };
  return { ...alle, ...erstelleAkten(alle) };
}

describe('Analyseakte', () => {
  it('measures each part once, also for callers who ask at the same time', async () => {
    const { akteFuer, zaehlerLesen, lautheit, tonProfil, stilleFinden } = aktenMit();
    // The ends 5 and 5.0001 round to the same millisecond, so all three calls share one record.
    await Promise.all([
      akteFuer(datei, 0, 5),
      akteFuer(datei, 0, 5, { teile: ['lautheit'] }),
      akteFuer(datei, 0, 5.0001),
    ]);
    const akte = await akteFuer(datei, 0, 5);
    expect(akte).toMatchObject({ lautheit: LAUT, ton: TON, pausen: [] });
    for (const messung of [lautheit, tonProfil, stilleFinden]) expect(messung).toHaveBeenCalledOnce();
    // Three parts run once each. Among the calls made together 1 + 3 parts are already noted, and
    // the call after them finds 3 more, which makes 7.
    expect(zaehlerLesen()).toEqual({
      laeufe: 3,
      gespart: 7,
      teile: { lautheit: 1, ton: 1, pausen: 1 },
      akten: 1,
    });
  });

  it('takes scenes and motion from one run', async () => {
    const { akteFuer, zaehlerLesen, bewegungBilder } = aktenMit();
    const akte = await akteFuer(datei, 3, 5, { teile: ['szenen'] });
    // At 12 samples a second the peak has index 11, so its cut lies at (11 + 1) / 12 = 1 second.
    expect(akte.szenen).toEqual([1]);
    await akteFuer(datei, 3, 5, { teile: ['bewegung', 'szenen'] });
    expect(bewegungsverlauf(akte)).toMatchObject({ fps: 12 });
    // The peak would be 64 / 32 = 2 and is capped at 1.
    expect(bewegungsverlauf(akte).werte.slice(10, 13)).toEqual([2 / 32, 1, 2 / 32]);
    expect(bewegungBilder).toHaveBeenCalledOnce();
    // Scenes are derived from the motion values and add no run of their own.
    expect(zaehlerLesen()).toMatchObject({ laeufe: 1, teile: { bewegung: 1 } });
  });

  it('says what could not be measured, and doesn’t try it for ever', async () => {
    const kaputt = vi.fn(() => Promise.reject(new Error('kaputt')));
    const { akteFuer } = aktenMit({ lautheit: kaputt, tonProfil: kaputt, stilleFinden: kaputt });
    await akteFuer(datei, 0, 0);
    const bericht = akteBericht(await akteFuer(datei, 0, 0), true);
    expect(bericht).toMatchObject({ lautheit: { fehler: true }, ton: { punkte: 0 }, pausen: null });
    // A failed sound measurement is stored as a result and stays noted, so the second request runs
    // none of the three again.
    expect(kaputt).toHaveBeenCalledTimes(3);
  });

  it('fails when the picture can’t be read, and tries again on the next request', async () => {
    const bewegungBilder = vi.fn<Messwerke['bewegungBilder']>(async () => bewegung(12));
    // Motion errors aren't caught on the way, so the notes for motion and scenes are deleted and
    // the next request measures again.
    bewegungBilder.mockRejectedValueOnce(new Error('kaputt'));
    const { akteFuer } = aktenMit({ bewegungBilder });
    await expect(akteFuer(datei, 0, 0, { teile: ['szenen'] })).rejects.toThrow('kaputt');
    expect((await akteFuer(datei, 0, 0, { teile: ['szenen'] })).szenen).toEqual([1]);
  });

  it('measures a file anew that was replaced under its name', async () => {
    const { akteFuer, lautheit } = aktenMit();
    await akteFuer(datei, 0, 0);
    writeFileSync(datei, 'ein anderer Film');
    await akteFuer(datei, 0, 0);
    expect(lautheit).toHaveBeenCalledTimes(2);
  });

  it('keeps the records used last, and measures a forgotten one again though its first run still goes on', async () => {
    let fertig = () => {};
    const lautheit = vi.fn<Messwerke['lautheit']>(async () => LAUT);
    // Only the first run hangs until the test ends it; later ones answer at once.
    lautheit.mockReturnValueOnce(
      new Promise((erfuellen) => {
        fertig = () => erfuellen(LAUT);
      }),
    );
    const { akteFuer, zaehlerLesen } = aktenMit({ lautheit });
    const nur: Aktenoptionen = { teile: ['lautheit'] };
    const erste = akteFuer(datei, 0, 100, nur);
    // These ranges fill the store by themselves and push out the one that starts at 0.
    for (let i = 1; i <= AKTEN_HOECHSTENS; i += 1) await akteFuer(datei, i, 100, nur);
    expect(zaehlerLesen().akten).toBe(AKTEN_HOECHSTENS);
    expect((await akteFuer(datei, 0, 100, nur)).lautheit).toEqual(LAUT);
    fertig();
    // The first caller still holds its own record, so the late result arrives there though the
    // store has dropped it.
    expect((await erste).lautheit).toEqual(LAUT);
  });
});
