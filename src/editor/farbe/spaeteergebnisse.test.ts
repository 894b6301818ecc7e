import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerKnoten } from '../../lib/farbe/schritte.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import { farbenUebernehmen } from './automatik/farbabgleich.ts';
import { angleichen, korrektur, natuerlichVerbessern } from './automatik/rechnen.ts';
import { motivVerfolgen, verfolgungStoppen } from './verfolgung.ts';

/** Pictures and paths that come when the test lets them. */
const rechnung = vi.hoisted(() => ({ frei: Promise.resolve(), weiter: () => {} }));
vi.mock('../wiedergabe/spieler.ts', () => ({ anhalten: () => {} }));
vi.mock('../wiedergabe/verfolgen.ts', () => ({
  fensterVerfolgen: async (_c: unknown, _m: unknown, _f: unknown, { signal }: { signal: AbortSignal }) => {
    const weg = new Promise((weiter) => signal.addEventListener('abort', weiter));
    await Promise.race([rechnung.frei, weg]);
    return [{ t: 0, x: 0.2, y: 0.3 }];
  },
}));
vi.mock('../wiedergabe/gesehen.ts', () => ({
  gesehenesBild: async ({ assetId }: Clip) => {
    await rechnung.frei;
    // Two flat, dark pictures of different colours.
    const farbe = assetId === 'v' ? [60, 70, 90] : [120, 100, 80];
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
  'Motiv verfolgen': (clip) => motivVerfolgen(clip, 0),
  'Natürlich verbessern': (clip) => natuerlichVerbessern(clip, []),
  'Aufnahmen angleichen': (clip) => angleichen(clip, vorbild),
  'Color Match als Werkzeug': (clip) => angleichen(clip, vorbild, true),
  'Color Match': (clip) => farbenUebernehmen(clip, 0, vorbild),
};

test.each(Object.entries(WERKZEUGE))(
  '„%s“ colours its clip, but not one that was trimmed meanwhile',
  async (_, tun) => {
    const [clip] = clips();
    let ende = tun(clip!);
    a.patchClip(clip!.id, { in: 2, start: 2 });
    rechnung.weiter();
    await ende;
    expect(clips()[0]).toEqual({ ...clip, in: 2, start: 2 });
    expect(status()).toMatch(/wurde verworfen: Der Clip wurde verändert/);

    a.undo();
    ende = tun(clips()[0]!);
    await ende;
    expect(clips()[0]).not.toEqual(clip);
    a.undo();
    expect(clips()[0]).toEqual(clip);
  },
);

test('a path whose step was deleted meanwhile goes nowhere, and that is said', async () => {
  const [clip] = clips();
  const gradeKnoten = [neuerKnoten(), neuerKnoten()];
  a.patchClip(clip!.id, { gradeKnoten });
  const ende = motivVerfolgen(clips()[0]!, 1);
  a.patchClip(clip!.id, { gradeKnoten: gradeKnoten.slice(1) });
  const vorher = clips()[0];
  rechnung.weiter();
  await ende;
  expect(clips()[0]).toEqual(vorher);
  expect(status()).toContain('Der Knoten, für den gerechnet wurde, ist nicht mehr da.');
});

test('a tracker that is stopped keeps what it has followed', async () => {
  const ende = motivVerfolgen(clips()[0]!, 0);
  verfolgungStoppen();
  await ende;
  expect(clips()[0]?.grade?.fenster?.verlauf).toHaveLength(1);
});

test('a tracker of a closed project makes room for the next one', async () => {
  const ende = motivVerfolgen(clips()[0]!, 0);
  a.loadProject({ ...neuesProjekt('Anderer'), assets: { v: medium('v', 'video') } }, null);
  a.addClip('v', 'v1', 0);
  await ende;
  const naechste = motivVerfolgen(clips()[0]!, 0);
  rechnung.weiter();
  await naechste;
  expect(clips()[0]?.grade?.fenster?.verlauf).toHaveLength(1);
});

test('the report of a correction that was refused is gone, too', async () => {
  const [clip] = clips();
  const ende = natuerlichVerbessern(clip!, []);
  a.patchClip(clip!.id, { speed: 2 });
  rechnung.weiter();
  await ende;
  expect(korrektur.getState()).toMatchObject({ phase: 'fehler', ergebnis: null });
});
