/*
 * Checks what becomes of colour results that arrive after their clip has changed. The mocked
 * monitor picture waits for a promise, so a test can start a tool, cut the clip or lock its track,
 * and only then let the picture through with `rechnung.weiter`. The outcome is read back from the
 * store: grades, undo steps and status message.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import { farbenUebernehmen } from './automatik/farbabgleich.ts';
import { angleichen, korrektur, natuerlichVerbessern } from './automatik/rechnen.ts';

/** Pictures that come when the test lets them. */
const rechnung = vi.hoisted(() => ({ frei: Promise.resolve(), weiter: () => {} }));
vi.mock('../wiedergabe/spieler.ts', () => ({ anhalten: () => {} }));
vi.mock('../wiedergabe/gesehen.ts', () => ({
  gesehenesBild: async ({ assetId }: Clip) => {
    // Read at each call, so it finds the promise that `beforeEach` made for the running test.
    await rechnung.frei;
    // Two flat, dark pictures of different colours.
    const farbe = assetId === 'v' ? [60, 70, 90] : [120, 100, 80];
    // Adds 0 to 39 to the base colour, by the pixel's number: i = 165 is the green of pixel 41,
    // which for `v` gives 70 + 1 = 71.
    const punkt = (i: number) => (i % 4 === 3 ? 255 : farbe[i % 4]! + ((i >> 2) % 40));
    return {
      data: Uint8ClampedArray.from({ length: 4 * 64 * 36 }, (_, i) => punkt(i)),
      width: 64,
      height: 36,
    };
  },
}));

const a = editorStore.getState();
const clips = () => editorStore.getState().project.clips;
const status = () => editorStore.getState().statusMessage;
let vorbild: Clip;

beforeEach(() => {
  rechnung.frei = new Promise((weiter) => {
    rechnung.weiter = weiter;
  });
  const assets = { v: medium('v', 'video'), w: medium('w', 'video') };
  a.loadProject({ ...neuesProjekt('Film'), assets }, null);
  a.addClip('v', 'v1', 0);
  a.addClip('w', 'v1', 20);
  vorbild = clips()[1]!;
});

const WERKZEUGE: Record<string, (clip: Clip) => Promise<void>> = {
  'Natürlich verbessern': (clip) => natuerlichVerbessern(clip, []),
  'Aufnahmen angleichen': (clip) => angleichen(clip, vorbild),
  'Color Match als Werkzeug': (clip) => angleichen(clip, vorbild, true),
  'Color Match': (clip) => farbenUebernehmen(clip, 0, vorbild),
};

test.each(Object.entries(WERKZEUGE))(
  '„%s“ colours all of its clip, which was cut meanwhile, in one step',
  async (_, tun) => {
    const [clip] = clips();
    const ende = tun(clip!);
    a.select([clip!.id]);
    a.setPlayhead(4);
    a.splitAtPlayhead();
    rechnung.weiter();
    await ende;
    const farben = () =>
      clips()
        .filter(({ assetId }) => assetId === 'v')
        .map(({ grade, gradeKnoten }) => ({ grade, gradeKnoten }));
    const [vorn, hinten] = farben();
    expect(vorn).toEqual(hinten);
    // Two untouched halves would be equal as well.
    expect(vorn).not.toMatchObject({ grade: clip!.grade, gradeKnoten: clip!.gradeKnoten });
    // The first undo takes back the cut, not the colours: these lie beneath it in the history, so
    // the whole clip still has them. The second takes back the colours.
    a.undo();
    expect(farben()).toEqual([vorn]);
    a.undo();
    expect(clips()[0]).toEqual(clip);
  },
);

test('the report of a correction that was refused is gone, too', async () => {
  const [clip] = clips();
  const ende = natuerlichVerbessern(clip!, []);
  // Locked only after the start, so the refusal comes when the result is to be written.
  a.patchTrack('v1', { locked: true });
  rechnung.weiter();
  await ende;
  expect(status()).toMatch(/wurde verworfen: .*„V1" ist gesperrt/);
  expect(korrektur.getState()).toMatchObject({ phase: 'fehler', ergebnis: null });
});
