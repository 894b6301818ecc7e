/*
 * Checks the path from stored grade values to a finished colour. `gradeKette` turns a clip's own
 * grade and its further steps into a list, already weakened by their strength, and `gradeFunktion`
 * turns one step or such a list into a function of red, green and blue. The tests cover fixed
 * results, partial strength, steps side by side, the key of a selection, and which values count as
 * a change. The last two check the circular curve and the colour wheel's puck on their own.
 */
import { expect, test } from 'vitest';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import { gradeAktiv, knotenAktiv } from './aktiv.ts';
import { gradeFunktion, gradeKette, parallelMischen } from './kette.ts';
import { baueKreisKurve } from './kurve.ts';
import { kanaeleZuPuck, puckZuKanaelen } from './rad.ts';
import { neuerKnoten } from './schritte.ts';

/**
 * Its hue is (0.45 − 0.3) / 0.5 / 6 = 0.05, the very centre of the selection in the last row of
 * the table below.
 */
const HAUT = [0.8, 0.45, 0.3] as const;
const RUHIG = { h: 0, s: 0, l: 0, d: 0 };

test.each<[string, GradeWerte, number[]]>([
  [
    'wheels, white balance, contrast',
    {
      lift: { m: 0.05, b: 0.02 },
      gamma: { m: 0.3 },
      gain: { r: 0.1, m: -0.1 },
      offset: { g: 0.02 },
      primaer: { temp: 0.4, toenung: -0.2, kontrast: 1.3 },
    },
    [0.9924, 0.5734, 0.3671],
  ],
  [
    'soft ends, shadows and highlights',
    {
      softclip: { hoch: 0.8, tief: 0.6 },
      gain: { m: 0.4 },
      offset: { m: -0.1 },
      primaer: { schatten: 0.5, lichter: -0.4 },
    },
    [0.8811, 0.4818, 0.2718],
  ],
  [
    'curves and zones of brightness',
    {
      kurven: {
        m: [
          [0, 0],
          [0.3, 0.2],
          [0.7, 0.85],
          [1, 1],
        ],
        b: [
          [0, 0.1],
          [1, 0.9],
        ],
      },
      hdr: { zonen: [{}, { m: 0.8 }, { r: 0.5 }, {}, {}, { m: -1 }], breite: 1.4 },
    },
    [0.9457, 0.4493, 0.2647],
  ],
  [
    'single hues and the mixer',
    {
      slice: [{ ...RUHIG, h: 0.5, s: 0.4 }, { ...RUHIG, l: 0.3, d: 0.6 }, RUHIG, RUHIG, RUHIG, RUHIG],
      mischer: [0.8, 0.2, 0, 0.1, 0.9, 0, 0, 0.3, 0.7],
    },
    [0.7418, 0.51, 0.2429],
  ],
  [
    'curves over hue and brightness',
    {
      hsl: {
        hueHue: [
          [0.1, 0.6],
          [0.9, 0.4],
        ],
        hueSat: [[0, 0.7]],
        hueLum: [
          [0.05, 0.7],
          [0.6, 0.4],
        ],
        lumSat: [
          [0, 0.3],
          [1, 0.8],
        ],
      },
      primaer: { farbton: 25, boost: 0.5 },
    },
    [0.8167, 0.92, 0.12],
  ],
  [
    'a film look beyond its strength',
    { look: 'teal_orange', lookStaerke: 1.2, sat: 1.3 },
    [1, 0.4217, 0.1445],
  ],
  [
    'a selection of colours',
    { look: 'siebziger', qualifier: { an: true, farbton: 0.05, breite: 0.1, satMax: 0.9 } },
    [0.7823, 0.5039, 0.374],
  ],
])('%s', (_, werte, erwartet) => {
  // Three digits allow a deviation below 0.0005, so a changed constant or a different order of
  // operations inside a step can show up here.
  gradeFunktion(werte)(...HAUT).forEach((wert, k) => {
    expect(wert).toBeCloseTo(erwartet[k]!, 3);
  });
});

/** A clip whose only further step has these values. */
const mitSchritt = (werte: GradeWerte, staerke = 1) => ({
  gradeKnoten: [neuerKnoten({ werte, staerke })],
});

/**
 * Selects around hue 0.6: of the two colours in the next test, the sky at about 0.59 lies inside
 * and the meadow at about 0.28 outside.
 */
const BLAU = {
  an: true,
  farbton: 0.6,
  breite: 0.2,
  satMin: 0.1,
  satMax: 1,
  lumMin: 0,
  lumMax: 1,
  weich: 0.1,
};

test.each<[string, GradeWerte]>([
  ['a look', { look: 'teal_orange' }],
  ['a selection', { offset: { m: -0.2 }, qualifier: BLAU }],
  ['a monochrome mixer', { mono: true }],
  ['a curve over the hues', { hsl: { hueSat: [[0, 0]] } }],
  ['zones of brightness', { hdr: { zonen: Array(6).fill({ m: -0.4 }) } }],
  ['single hues', { slice: Array(6).fill({ s: -0.5, l: 0, h: 0, d: 0 }) }],
  [
    'a curve',
    {
      kurven: {
        m: [
          [0, 0],
          [0.5, 0.6],
          [1, 1],
        ],
      },
    },
  ],
])('half the strength is half the change, in the same place: %s', (_, werte) => {
  const [himmel, wiese] = [
    [0.3, 0.5, 0.75],
    [0.3, 0.5, 0.2],
  ] as const;
  const bei = (staerke: number, farbe: readonly [number, number, number]) =>
    gradeFunktion(gradeKette(mitSchritt(werte, staerke)))(...farbe);
  for (const farbe of [himmel, wiese])
    for (const staerke of [0.75, 0.5, 0.3, 0.05])
      bei(staerke, farbe).forEach((wert, i) => {
        // The change at full strength is the yardstick: at strength 0.3 a channel should have gone
        // 0.3 of that way.
        const ganz = bei(1, farbe)[i]! - farbe[i]!;
        // The share need not be exact; each channel may miss it by just under 0.02.
        expect(Math.abs(wert - farbe[i]! - staerke * ganz)).toBeLessThan(0.02);
      });
  // Weakening a step must not widen its selection: a colour outside it stays exactly as it was.
  if (werte.qualifier) expect(bei(0.3, wiese)).toEqual(wiese);
  // A strength this small drops the step from the chain altogether, rather than leaving one with
  // almost neutral values.
  expect(gradeKette(mitSchritt(werte, 0.001))).toEqual([]);
});

test('a weaker step keeps its window, and one beside another counts for less', () => {
  const fenster = { an: true, x: 0.3, y: 0.4, b: 0.2, h: 0.2 };
  // Only the correction shrinks, 0.2 × 0.3 = 0.06; the window keeps its place and size.
  expect(gradeKette(mitSchritt({ offset: { m: 0.2 }, fenster }, 0.3))).toMatchObject([
    { fenster, offset: { m: 0.06 } },
  ]);
  const neben = { offset: { m: 0.2 }, parallel: true, mischAnteil: 1 };
  const grau = (grade: GradeWerte) =>
    gradeFunktion(gradeKette({ grade, ...mitSchritt(neben, 0.5) }))(0.4, 0.4, 0.4)[0];
  // Grey stays 0.4 at saturation 0. The step beside it would give 0.6 in full, so half its
  // strength ends at 0.5.
  expect(grau({ sat: 0 })).toBeCloseTo(0.5);
  // Beside a blur nothing can stand: it follows, just as weak.
  expect(grau({ sat: 0, weich: 1 })).toBeCloseTo(0.5);
});

test('parallel steps get the same colour, and none stands beside a step with a window', () => {
  const heller = { offset: { m: 0.1 } };
  const doppelt = { gain: { m: 1 }, parallel: true };
  const halb = { gain: { m: -0.5 }, parallel: true, mischArt: 'abdunkeln', mischAnteil: 1 };
  // The three steps' results from the same input 0.3: 0.3 + 0.1, 0.3 × 2 and 0.3 × 0.5. In
  // sequence, the second would start from 0.4 instead.
  const [a, b, c] = [0.4, 0.6, 0.15];
  // Results are joined from left to right, each pair with the mode and share of the later step.
  const ergebnis = parallelMischen(parallelMischen([a, a, a], [b, b, b]), [c, c, c], 'abdunkeln', 1);
  expect(gradeFunktion([heller, doppelt, halb])(0.3, 0.3, 0.3)).toEqual(ergebnis);
  // The first one has no neighbour.
  expect(gradeFunktion([doppelt, heller])(0.3, 0.3, 0.3)[0]).toBeCloseTo(0.7);

  // A window on the earlier step makes the later one follow it, although that one asks to be
  // parallel. The last case shows that a blur in the later step itself has the same effect.
  const mitFenster = { ...heller, fenster: { an: true } };
  const kette = (grade: GradeWerte, werte: GradeWerte) =>
    gradeKette({ grade, ...mitSchritt(werte) }).map(({ parallel = false }) => parallel);
  expect(kette(heller, doppelt)).toEqual([false, true]);
  expect(kette(mitFenster, doppelt)).toEqual([false, false]);
  expect(kette(heller, { ...doppelt, weich: 0.5 })).toEqual([false, false]);
});

test('the key shows what the last step acts on, after all steps before it', () => {
  const rot = { qualifier: { an: true, farbton: 0, breite: 0.2 } };
  // The first step turns blue to red.
  const kette = [{ primaer: { farbton: 120 } }, rot];
  // With `true` the function returns the key in all three channels instead of a colour. Blue at
  // 240° turns by 120° to red, which the second step selects.
  expect(gradeFunktion(kette, true)(0.1, 0.1, 0.8)).toEqual([1, 1, 1]);
  // Red has become green by the time the second step sees it, so it falls outside the selection.
  expect(gradeFunktion(kette, true)(0.8, 0.1, 0.1)).toEqual([0, 0, 0]);
});

test('only what changes the picture counts as a grade', () => {
  const parallel = { parallel: true, mischArt: 'addieren' };
  // A selection, a window or a zone width only says where or how a correction would act; without a
  // correction nothing changes.
  expect(
    [{}, { qualifier: { an: true } }, { fenster: { an: true } }, { hdr: { breite: 2 } }].map(knotenAktiv),
  ).toEqual([false, false, false, false]);
  // Adding a neutral step's result to its neighbour's still changes the picture, unless the share
  // is tiny. The default mode mixes two equal colours and changes nothing.
  expect([parallel, { ...parallel, mischAnteil: 0.001 }, { parallel: true }].map(knotenAktiv)).toEqual([
    true,
    false,
    false,
  ]);
  // One effective step is enough for the whole list. A single curve point counts, even one on the
  // diagonal.
  expect(gradeAktiv([{}, { kurven: { r: [[0.5, 0.5]] } }])).toBe(true);
});

test('a curve over the hues has no seam at red', () => {
  const kurve = baueKreisKurve([
    [0.1, 0.7],
    [0.8, 0.3],
  ]);
  expect(kurve(0.9999)).toBeCloseTo(kurve(0.0001), 2);
  // Across the seam, 0.95 lies halfway between the points at 0.8 and 1.1, so the curve must
  // already have climbed well above 0.3.
  expect(kurve(0.95)).toBeGreaterThan(0.35);
});

test('a puck finds back to its place', () => {
  const { r, g, b } = puckZuKanaelen(0.3, -0.6, 0.45);
  // The channels sum to zero, so the puck only shifts them against each other. The way back needs
  // the same third argument, 0.45.
  expect(r + g + b).toBeCloseTo(0);
  const puck = kanaeleZuPuck(r, g, b, 0.45);
  expect([puck.x, puck.y]).toEqual([expect.closeTo(0.3), expect.closeTo(-0.6)]);
});
