/*
 * Checks how a clip's grade moves from one colour keyframe to the next and how the list of
 * keyframes is edited. Some tests read the mixed values directly, while the fading test sends them
 * through gradeKette and gradeFunktion and judges the colours that come out.
 */
import { expect, it } from 'vitest';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Farbe } from './farbe.ts';
import { farbKfBei, farbKfSetzen, farbKfWeg, mischeStand, standBei } from './farbkeyframes.ts';
import { gradeFunktion, gradeKette } from './kette.ts';

const kf = (t: number, grade: GradeWerte | null, gradeKnoten: Farbknoten[] = []): Farbkeyframe => ({
  t,
  grade,
  gradeKnoten,
});

const knoten = (id: string, sat: number, staerke = 1): Farbknoten => ({
  id,
  name: id,
  werte: { sat },
  typ: 'farbe',
  version: 1,
  aus: false,
  staerke,
  raum: 'bt709',
  herkunft: { art: 'manuell' },
});

it('a grade starts and lands softly between two keyframes and stays outside them', () => {
  // The later keyframe comes first, since standBei has to sort them itself.
  const farbKf = [kf(5, { sat: 2, look: 'noir' }), kf(1, { sat: 1, look: 'matt' })];
  const bei = (t: number) => standBei({ farbKf }, t).grade!;
  // At 2 the way is a quarter done: 0.25² · (3 − 0.5) = 0.15625, so sat is 1.15625.
  expect([0, 1, 2, 3, 5, 9].map((t) => bei(t).sat)).toEqual([1, 1, 1.15625, 1.5, 2, 2]);
  // A look has no value in between, so it changes over at the middle.
  expect([2.9, 3].map((t) => bei(t).look)).toEqual(['matt', 'noir']);
  expect(standBei({ grade: { sat: 0.5 } }, 1)).toEqual({ grade: { sat: 0.5 }, gradeKnoten: [] });
});

const AUSWAHL = {
  an: true,
  farbton: 0,
  breite: 0.2,
  satMin: 0.1,
  satMax: 1,
  lumMin: 0,
  lumMax: 1,
  weich: 0.2,
};

it.each<[string, GradeWerte]>([
  [
    'a curve',
    {
      kurven: {
        m: [
          [0, 0.1],
          [0.5, 0.7],
          [1, 0.9],
        ],
      },
    },
  ],
  ['a film look', { look: 'cyberpunk', lookStaerke: 1.2 }],
  ['zones of brightness', { hdr: { zonen: [{}, { m: 1 }, { r: 0.8 }], breite: 0.6 } }],
  ['single hues', { slice: [{ s: -1 }, { l: 1 }] }],
  [
    'curves over the hue',
    {
      hsl: {
        hueSat: [
          [0.1, 0.9],
          [0.5, 0.2],
        ],
        hueLum: [[0, 0.8]],
      },
    },
  ],
  ['a monochrome mixer', { mono: true, mischer: [0.2, 0.7, 0.1, 0, 1, 0, 0, 0, 1] }],
  ['a selection of colours', { gain: { m: 0.5 }, qualifier: AUSWAHL }],
  ['a step that was off', { sat: 0 }],
])('what only one keyframe has fades in and out: %s', (_, werte) => {
  const ohne = { ...werte, aus: true };
  const farben: Farbe[] = [
    [0.8, 0.3, 0.2],
    [0.3, 0.35, 0.4],
    [0.1, 0.6, 0.9],
  ];
  for (const [a, b] of [
    [null, werte],
    [werte, { qualifier: { an: false } }],
    [ohne, werte],
  ] as const) {
    let groesster = 0;
    // Starting from the first grade alone also catches a jump at the very start of the mix.
    let vorher = farben.map((farbe) => gradeFunktion(gradeKette({ grade: a }))(...farbe));
    for (let u = 0; u <= 1; u += 0.01) {
      const kette = gradeKette(mischeStand(kf(0, a), kf(1, b), u));
      const jetzt = farben.map((farbe) => gradeFunktion(kette)(...farbe));
      groesster = Math.max(groesster, ...jetzt.flat().map((wert, i) => Math.abs(wert - vorher.flat()[i]!)));
      vorher = jetzt;
    }
    // Each step is a hundredth of the way, so a part that switched on or off at once would show as
    // a larger jump.
    expect(groesster).toBeLessThan(0.05);
  }
});

it('further steps fade, too, and so does their strength', () => {
  const a = kf(0, null, [knoten('a', 1, 0.4)]);
  const b = kf(1, null, [knoten('x', 2), { ...knoten('b', 2), aus: false }]);
  // Steps are paired by place, not by id: "a" meets "x" and keeps its own id, with strength (0.4 +
  // 1) / 2 = 0.7. The second has no partner, so its sat comes from the neutral 1 to 1.5 while its
  // strength stays 1.
  expect(mischeStand(a, b, 0.5).gradeKnoten).toMatchObject([
    { id: 'a', staerke: 0.7, werte: { sat: 1.5 } },
    { id: 'b', staerke: 1, werte: { sat: 1.5 } },
  ]);
});

it('a keyframe takes the place of one that is closer than a frame', () => {
  // The time is rounded to 1.015, which is within 0.02 of the keyframe at 1 and so replaces it;
  // 1.04 is 0.025 away and becomes one of its own.
  const liste = farbKfSetzen([kf(2, null), kf(1, null)], 1.01549, { grade: { sat: 0 } });
  expect(liste.map(({ t }) => t)).toEqual([1.015, 2]);
  expect(farbKfSetzen(liste, 1.04, {}).map(({ t }) => t)).toEqual([1.015, 1.04, 2]);
  expect(farbKfBei(liste, 2.015)?.t).toBe(2);
  expect(farbKfWeg(liste, 1)).toEqual([kf(2, null)]);
});
