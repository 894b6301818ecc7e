import { expect, test } from 'vitest';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import { gradeAktiv, knotenAktiv } from './aktiv.ts';
import { gradeFunktion, gradeKette, parallelMischen } from './kette.ts';
import { baueKreisKurve } from './kurve.ts';
import { kanaeleZuPuck, puckZuKanaelen } from './rad.ts';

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
  gradeFunktion(werte)(...HAUT).forEach((wert, k) => {
    expect(wert).toBeCloseTo(erwartet[k]!, 3);
  });
});

test('a step at 30 % has lost its film look, but not its curves over hue', () => {
  const werte = { look: 'noir', sat: 0, hsl: { hueLum: [[0, 0.9]] }, hdr: { zonen: [{ m: 1 }] } };
  const knoten = { id: 'a', name: '', typ: 'farbe', version: 1, aus: false, raum: 'bt709' };
  const clip = (staerke: number) => ({
    gradeKnoten: [{ ...knoten, werte, staerke, herkunft: { art: 'manuell' } }],
  });
  expect(gradeKette(clip(0.3))).toMatchObject([{ look: null, sat: 0.7, hsl: werte.hsl, hdr: undefined }]);
  expect(gradeKette(clip(0.6))).toMatchObject([{ look: 'noir', hdr: expect.anything() }]);
  expect(gradeKette(clip(0.001))).toEqual([]);
});

test('parallel steps get the same colour, and none stands beside a step with a window', () => {
  const heller = { offset: { m: 0.1 } };
  const doppelt = { gain: { m: 1 }, parallel: true };
  const halb = { gain: { m: -0.5 }, parallel: true, mischArt: 'abdunkeln', mischAnteil: 1 };
  const [a, b, c] = [0.4, 0.6, 0.15];
  const ergebnis = parallelMischen(parallelMischen([a, a, a], [b, b, b]), [c, c, c], 'abdunkeln', 1);
  expect(gradeFunktion([heller, doppelt, halb])(0.3, 0.3, 0.3)).toEqual(ergebnis);
  // The first one has no neighbour.
  expect(gradeFunktion([doppelt, heller])(0.3, 0.3, 0.3)[0]).toBeCloseTo(0.7);

  const mitFenster = { ...heller, fenster: { an: true } };
  const kette = (grade: GradeWerte, werte: GradeWerte) =>
    gradeKette({
      grade,
      gradeKnoten: [
        {
          ...{ id: 'a', name: '', typ: 'farbe', version: 1, aus: false, raum: 'bt709' },
          werte,
          staerke: 1,
          herkunft: { art: 'manuell' },
        },
      ],
    }).map(({ parallel = false }) => parallel);
  expect(kette(heller, doppelt)).toEqual([false, true]);
  expect(kette(mitFenster, doppelt)).toEqual([false, false]);
  expect(kette(heller, { ...doppelt, weich: 0.5 })).toEqual([false, false]);
});

test('the key shows what the last step acts on, after all steps before it', () => {
  const rot = { qualifier: { an: true, farbton: 0, breite: 0.2 } };
  // The first step turns blue to red.
  const kette = [{ primaer: { farbton: 120 } }, rot];
  expect(gradeFunktion(kette, true)(0.1, 0.1, 0.8)).toEqual([1, 1, 1]);
  expect(gradeFunktion(kette, true)(0.8, 0.1, 0.1)).toEqual([0, 0, 0]);
});

test('only what changes the picture counts as a grade', () => {
  const parallel = { parallel: true, mischArt: 'addieren' };
  expect(
    [{}, { qualifier: { an: true } }, { fenster: { an: true } }, { hdr: { breite: 2 } }].map(knotenAktiv),
  ).toEqual([false, false, false, false]);
  expect([parallel, { ...parallel, mischAnteil: 0.001 }, { parallel: true }].map(knotenAktiv)).toEqual([
    true,
    false,
    false,
  ]);
  expect(gradeAktiv([{}, { kurven: { r: [[0.5, 0.5]] } }])).toBe(true);
});

test('a curve over the hues has no seam at red', () => {
  const kurve = baueKreisKurve([
    [0.1, 0.7],
    [0.8, 0.3],
  ]);
  expect(kurve(0.9999)).toBeCloseTo(kurve(0.0001), 2);
  expect(kurve(0.95)).toBeGreaterThan(0.35);
});

test('a puck finds back to its place', () => {
  const { r, g, b } = puckZuKanaelen(0.3, -0.6, 0.45);
  expect(r + g + b).toBeCloseTo(0);
  const puck = kanaeleZuPuck(r, g, b, 0.45);
  expect([puck.x, puck.y]).toEqual([expect.closeTo(0.3), expect.closeTo(-0.6)]);
});
