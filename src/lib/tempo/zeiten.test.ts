/*
 * Checks that clip time and source time convert into each other, at constant speed and along a
 * ramp, and that a ramp keeps its course when its clip is cut. Expected values come from simple
 * ramps that can be worked out by hand, or from the uncut ramp.
 */
import { expect, it } from 'vitest';
import { TEMPO_VORLAGEN, type Tempokurve, tempoBei, tempoKurveAusschnitt } from './kurve.ts';
import { kurvenDauer, quelleZuClipZeit, quellZeitBei, type Spielbereich, tempoBeiZeit } from './zeiten.ts';

const gleichmaessig = (tempo: number): Tempokurve => [
  [0, tempo],
  [1, tempo],
];
/**
 * Six tempos lie at positions 0, 0.2 and so on to 1, hence the division by 5.
 */
const vorlage = (id: string) =>
  TEMPO_VORLAGEN.find((eine) => eine.id === id)!.werte.map((tempo, i): [number, number] => [i / 5, tempo]);

// `zurueck` is set only where the way back does not return `t`: times outside a ramp are held to
// its ends. At tempo 2, the 10 source seconds last 5, so 99 comes back as 5. With a ramp, `speed`
// is ignored: 2.5 s at tempo 2 lead from 10 to 15, despite speed 7.
it.each<{ was: string; clip: Spielbereich; t: number; quelle: number; zurueck?: number }>([
  { was: 'a constant speed', clip: { in: 10, out: 20, speed: 2 }, t: 3, quelle: 16 },
  { was: 'speed 0, which means 1', clip: { in: 10, out: 20, speed: 0 }, t: 3, quelle: 13 },
  {
    was: 'a curve of one point, which is no ramp',
    clip: { in: 0, out: 9, speed: 3, tempoKurve: [[0, 9]] },
    t: 1,
    quelle: 3,
  },
  { was: 'a ramp', clip: { in: 10, out: 20, speed: 7, tempoKurve: gleichmaessig(2) }, t: 2.5, quelle: 15 },
  {
    was: 'a ramp, before its start',
    clip: { in: 10, out: 20, speed: 1, tempoKurve: gleichmaessig(2) },
    t: -1,
    quelle: 10,
    zurueck: 0,
  },
  {
    was: 'a ramp, after its end',
    clip: { in: 10, out: 20, speed: 1, tempoKurve: gleichmaessig(2) },
    t: 99,
    quelle: 20,
    zurueck: 5,
  },
])('source and clip time with $was', ({ clip, t, quelle, zurueck = t }) => {
  expect(quellZeitBei(clip, t)).toBeCloseTo(quelle);
  expect(quelleZuClipZeit(clip, quelle)).toBeCloseTo(zurueck);
});

it('a ramp changes its tempo evenly to the ear: from half to double it passes 1 half-way', () => {
  const kurve: Tempokurve = [
    [1, 2],
    [0, 0.5],
  ];
  // The points are given in reverse and have to be sorted first. Half-way the tempo is 0.5 · 4^0.5
  // = 1; a straight line would give 1.25.
  expect([-1, 0, 0.5, 1, 2].map((position) => tempoBei(kurve, position))).toEqual([0.5, 0.5, 1, 2, 2]);
  const clip = { in: 0, out: 10, speed: 1, tempoKurve: kurve };
  expect(tempoBeiZeit(clip, quelleZuClipZeit(clip, 5))).toBeCloseTo(1);
  expect(tempoBei(gleichmaessig(50), 0.5)).toBe(10);
});

it('a changed range or curve gets a new time table', () => {
  const clip = { in: 0, out: 10, speed: 1, tempoKurve: gleichmaessig(2) };
  expect(kurvenDauer(clip)).toBeCloseTo(5);
  expect(kurvenDauer({ ...clip, out: 20 })).toBeCloseTo(10);
  // Changes the same array in place, so a table remembered by the identity of clip or curve alone
  // would still give 5 instead of 10 / 4 = 2.5.
  clip.tempoKurve[0]![1] = 4;
  clip.tempoKurve[1]![1] = 4;
  expect(kurvenDauer(clip)).toBeCloseTo(2.5);
});

it('a part of a ramp runs as it did in the whole', () => {
  const kurve = vorlage('held');
  expect(tempoKurveAusschnitt(kurve, 0, 1)).toEqual(kurve);
  const teil = tempoKurveAusschnitt(kurve, 0.25, 0.75);
  // Position p of the half corresponds to 0.25 + p / 2 of the whole. The cut at 0.25 falls between
  // the points at 0.2 and 0.4, so the one at 0.2 must survive at -0.1 for the slope to match.
  for (const p of [0, 0.1, 0.35, 0.5, 0.9, 1]) {
    expect(tempoBei(teil, p)).toBeCloseTo(tempoBei(kurve, 0.25 + p / 2), 9);
  }
  // Behind the last point nothing changes any more.
  const ende = tempoKurveAusschnitt(
    [
      [0, 1],
      [0.5, 3],
    ],
    0.6,
    1,
  );
  // The points move to -1.5 and -0.25, both before the part, so the last tempo holds throughout.
  expect([0, 0.5, 1].map((p) => tempoBei(ende, p))).toEqual([3, 3, 3]);
});
