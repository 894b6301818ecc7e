import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../../lib/clip/bauen.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { type EditorStore, neuerEditorStore } from '../store/store.ts';

const DAUER = 60;
/** Words and pauses, as two cameras and a recorder hear them. */
const rede = Array.from({ length: 30 * DAUER }, (_, i) =>
  Math.sin(i / 5) + Math.sin(i / 10 + 1) > -0.3 ? 0.8 : 0.01,
);
const ton = (laut: number) => ({ duration: DAUER, peaks: rede.map((wert) => laut * wert + 0.01) });
const AUFNAHMEN: Record<string, Medium> = {
  v1: medium('v1', 'video', ton(1)),
  v2: medium('v2', 'video', ton(0.4)),
  a1: medium('a1', 'audio', ton(0.9)),
};

/** A talk with "Nachrücken" switched on. */
function gespraech() {
  const store = neuerEditorStore();
  const clips = Object.entries(AUFNAHMEN).map(([trackId, eine]) =>
    medienClip(AUFNAHMEN, eine, { trackId, start: 0 }),
  );
  store.getState().loadProject({ ...neuesProjekt(), assets: AUFNAHMEN, clips }, null);
  store.getState().toggleRipple();
  return store;
}

type Schnitt = (stand: EditorStore, clip: Clip, x: number) => unknown;

const teilen: Schnitt = (s, _, x) => {
  s.select([]);
  s.setPlayhead(Math.round(x * DAUER * 30) / 30);
  s.splitAllAtPlayhead();
};

const trimmen =
  (kante: 'left' | 'right'): Schnitt =>
  (s, clip, x) => {
    const weite = (x * (clipEnde(clip) - clip.start)) / 2;
    s.trimClip(clip.id, kante, kante === 'left' ? weite : -weite);
    s.trimmenBeenden(clip, kante);
  };

const SCHNITTE: Record<string, Schnitt> = {
  teilen,
  nochmalTeilen: teilen,
  loeschen(s, { id }) {
    s.select([id]);
    s.deleteSelected(true);
  },
  tempo: (s, { id }, x) =>
    s.patchClip(id, { speed: [0.5, 1, 1.5, 2][Math.floor(x * 4)] ?? 1, tempoKurve: undefined }),
  rampe: (s, { id }, x) =>
    s.patchClip(id, {
      speed: 1,
      tempoKurve: [
        [0, 1],
        [0.5, 1 + 2 * x],
        [1, 1],
      ],
    }),
  anfangTrimmen: trimmen('left'),
  endeTrimmen: trimmen('right'),
  pauseWeg: (s, { id, in: von, out }, x) =>
    s.autoStueckeAnwenden(id, [
      { von, bis: von + ((out - von) * x) / 2 },
      { von: (von + out) / 2, bis: out },
    ]),
  zurueck: (s) => s.undo(),
  wieder: (s) => s.redo(),
};

const aufSpur = ({ project }: EditorStore, spur: string) =>
  project.clips.filter(({ trackId }) => trackId === spur).sort((a, b) => a.start - b.start);

/** The second of the talk that a track plays at a time of the film; NaN where it plays nothing. */
function sekunde(stand: EditorStore, spur: string, zeit: number): number {
  const clip = aufSpur(stand, spur).find((einer) => einer.start <= zeit && clipEnde(einer) > zeit);
  return clip ? quellZeitBei(clip, zeit - clip.start) : Number.NaN;
}

test('cameras and recorder of a talk stay in step, whatever is cut, trimmed or played at another tempo', () => {
  const wurf = fc.record({
    schnitt: fc.constantFrom(...Object.keys(SCHNITTE)),
    n: fc.nat(50),
    x: fc.integer({ min: 1, max: 99 }).map((hundertstel) => hundertstel / 100),
  });
  fc.assert(
    fc.property(fc.array(wurf, { minLength: 1, maxLength: 12 }), (wuerfe) => {
      const store = gespraech();
      for (const { schnitt, n, x } of wuerfe) {
        const clips = aufSpur(store.getState(), 'v1');
        const clip = clips[n % clips.length];
        if (!clip) return;
        SCHNITTE[schnitt]!(store.getState(), clip, x);
        store.getState().gesteBeenden();
        const stand = store.getState();
        for (const eine of aufSpur(stand, 'v1')) {
          const mitte = (eine.start + clipEnde(eine)) / 2;
          const gezeigt = sekunde(stand, 'v1', mitte);
          // Of a few frames nothing may be left on the other tracks.
          if (clipEnde(eine) - eine.start > 1)
            for (const spur of ['v2', 'a1']) expect(sekunde(stand, spur, mitte)).toBeCloseTo(gezeigt, 1);
        }
      }
    }),
    { numRuns: 300, seed: 1 },
  );
});
