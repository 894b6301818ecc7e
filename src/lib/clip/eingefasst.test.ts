import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Keyframe } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { medienClip } from './bauen.ts';
import { eingefasst, wieGesehen } from './eingefasst.ts';
import { clipAusschnitt } from './schneiden.ts';
import { trimmen } from './trimmen.ts';

const film = medium('film', 'video', { duration: 20 });
const mitZoom = (scale: Keyframe[]) => ({
  ...medienClip({ film }, film, { trackId: 'v1', start: 0 }),
  kf: { scale },
});

const ARTEN: Partial<Keyframe>[] = [{}, { halt: true }, { raus: [0.42, 0] }, { rein: [0.36, -0.5] }];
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
        const [von, bis] = [vorn / 10, 20 - hinten / 10];
        const teil = gezogen
          ? trimmen(trimmen(clip, film, 'left', von), film, 'right', bis - 20)
          : clipAusschnitt(clip, von, bis);
        const gesehen = eingefasst(teil);
        const dauer = clipDauer(teil);
        expect(gesehen.kf?.scale?.filter(({ t }) => t < 0 || t > dauer) ?? []).toEqual([]);
        for (let i = 0; i <= 20; i++) {
          const zeit = (dauer * (i + 0.37)) / 21.7;
          expect(clipWert(gesehen, 'scale', zeit)).toBeCloseTo(clipWert(teil, 'scale', zeit), 2);
        }
      },
    ),
    { numRuns: 500, seed: 1 },
  );
});

test('behind a zoom that is over, a new size is a size', () => {
  const clip = clipAusschnitt(
    mitZoom([
      { t: 0, v: 1 },
      { t: 2, v: 1.5 },
    ] as Keyframe[]),
    5,
    20,
  );
  expect(eingefasst(clip)).toMatchObject({ scale: 1.5 });
  expect(eingefasst(clip).kf).toBeUndefined();
  expect(wieGesehen(clip, { scale: 1.1 })).toEqual({ scale: 1.1, kf: undefined });
});
