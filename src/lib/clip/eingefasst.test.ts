/*
 * Checks the view that `eingefasst` gives of a clip whose keyframes or mask shapes reach beyond
 * its ends. Random zooms are cut or trimmed, and the view must hold no keyframe outside the piece
 * yet give the same values as the piece itself. Fixed examples then follow edits made on that view
 * back through `mitFeldern`: what was changed replaces the stored list, what was left alone keeps
 * its points beyond the cut.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { maskeNeu } from '../bild/masken.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip, Keyframe } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { medienClip } from './bauen.ts';
import { eingefasst } from './eingefasst.ts';
import { mitFeldern } from './patchen.ts';
import { clipAusschnitt } from './schneiden.ts';
import { trimmen } from './trimmen.ts';

const film = medium('film', 'video', { duration: 20 });
const mitZoom = (scale: Keyframe[]): Clip => ({
  ...medienClip({ film }, film, { trackId: 'v1', start: 0 }),
  kf: { scale },
});

const ARTEN: Partial<Keyframe>[] = [{}, { halt: true }, { raus: [0.42, 0] }, { rein: [0.36, -0.5] }];
/**
 * Whole numbers, divided by ten later: times from 0 to 20 s, the length of the film, and values
 * from 0 to 2.
 */
const punkt = fc.record({ t: fc.nat(200), v: fc.nat(20), art: fc.constantFrom(...ARTEN) });

test('whoever edits a piece of a clip sees only keyframes in it, and the same picture at every moment', () => {
  fc.assert(
    fc.property(
      fc.uniqueArray(punkt, { selector: ({ t }) => t, minLength: 1, maxLength: 6 }),
      fc.nat(90),
      fc.nat(90),
      fc.boolean(),
      (punkte, vorn, hinten, gezogen) => {
        const clip = mitZoom(
          punkte
            .toSorted((a, b) => a.t - b.t)
            .map(({ t, v, art }) => ({ t: t / 10, v: v / 10, ...art }) as Keyframe),
        );
        // The start is at most 9 and the end at least 11, so 2 s or more are left.
        const [von, bis] = [vorn / 10, 20 - hinten / 10];
        const teil = gezogen
          ? trimmen(trimmen(clip, film, 'left', von), film, 'right', bis - 20)
          : clipAusschnitt(clip, von, bis);
        const gesehen = eingefasst(teil);
        const dauer = clipDauer(teil);
        expect(gesehen.kf?.scale?.filter(({ t }) => t < -0.001 || t > dauer + 0.001) ?? []).toEqual([]);
        for (let i = 0; i <= 20; i++) {
          // Samples run from about 1.7 % to 93.9 % of the duration, so neither end is itself
          // compared.
          const zeit = (dauer * (i + 0.37)) / 21.7;
          // Two digits leave room for curves that `eingefasst` replaces by straight lines, up to
          // 0.001 off.
          expect(clipWert(gesehen, 'scale', zeit)).toBeCloseTo(clipWert(teil, 'scale', zeit), 2);
        }
      },
    ),
    { numRuns: 500, seed: 1 },
  );
});

const punkte = (...liste: [t: number, v: number][]): Keyframe[] => liste.map(([t, v]) => ({ t, v }));

test('behind a zoom that is over, a new size is a size, and what nobody changed goes on beyond the cut', () => {
  // The cut at 5 s comes after the zoom and `posY` have ended but halfway through `posX`, which
  // therefore starts at 0.5 and reaches 1 after 5 s.
  const ganzer = mitZoom(punkte([0, 1], [2, 1.5]));
  ganzer.kf = { ...ganzer.kf, posX: punkte([0, 0], [10, 1]), posY: punkte([1, 0], [3, 0.4]) };
  const clip = clipAusschnitt(ganzer, 5, 20);
  const gesehen = eingefasst(clip);
  expect(gesehen).toMatchObject({ scale: 1.5, posY: 0.4 });
  expect(gesehen.kf).toEqual({ posX: punkte([0, 0.5], [5, 1]) });

  const groesser = mitFeldern(clip, { scale: 1.1 });
  expect(groesser).toMatchObject({ scale: 1.1, kf: { posX: clip.kf!.posX, posY: clip.kf!.posY } });
  expect(groesser.kf!.scale).toBeUndefined();
  // Only `posX` differs from the view here, so the lists of `scale` and `posY` must survive
  // although the given `kf` lacks them.
  const weiter = punkte([0, 0.5], [5, 2]);
  expect(mitFeldern(clip, { kf: { posX: weiter } }).kf).toEqual({ ...clip.kf, posX: weiter });
});

test('a mask whose way ends before the cut stands still behind it', () => {
  const form = (t: number, x: number) => ({ t, punkte: [0, 1, 2].map((y) => ({ x, y })) });
  const maske = { ...maskeNeu('m'), formen: [form(0, 0), form(2, 1)] };
  const clip = clipAusschnitt({ ...mitZoom([]), masken: [maske] }, 3, 20);
  expect(eingefasst(clip).masken![0]!.formen).toEqual([form(0, 1)]);
  // Halfway between the shapes at 0 and 2 s, x is 0.5; the second shape moves to 1 s.
  const mitten = clipAusschnitt({ ...mitZoom([]), masken: [maske] }, 1, 20);
  expect(eingefasst(mitten).masken![0]!.formen).toEqual([form(0, 0.5), form(1, 1)]);
  // The copied array is a new object, so untouched masks must be recognised by id and content.
  expect(mitFeldern(mitten, { masken: eingefasst(mitten).masken!.slice() }).masken).toEqual(mitten.masken);
});
