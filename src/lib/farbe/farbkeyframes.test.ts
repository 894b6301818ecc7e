import { expect, it } from 'vitest';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import { farbKfAusschnitt, mischeStand, standBei } from './farbkeyframes.ts';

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
  const farbKf = [kf(5, { sat: 2, look: 'noir' }), kf(1, { sat: 1, look: 'matt' })];
  const bei = (t: number) => standBei({ farbKf }, t).grade!;
  expect([0, 1, 2, 3, 5, 9].map((t) => bei(t).sat)).toEqual([1, 1, 1.15625, 1.5, 2, 2]);
  expect([2.9, 3].map((t) => bei(t).look)).toEqual(['matt', 'noir']);
  expect(standBei({ grade: { sat: 0.5 } }, 1)).toEqual({ grade: { sat: 0.5 }, gradeKnoten: [] });
});

it('what only one of two grades has comes or goes half-way', () => {
  const gerade = {
    kurven: {
      m: [
        [0, 0],
        [1, 1],
      ],
    },
  };
  const gebogen = {
    kurven: {
      m: [
        [0, 0],
        [0.5, 0.7],
        [1, 1],
      ],
    },
  };
  const a = kf(0, gerade, [knoten('a', 1, 0.4)]);
  const b = kf(1, gebogen, [knoten('x', 2), knoten('b', 2)]);
  const punkte = (u: number) => (mischeStand(a, b, u).grade!.kurven as typeof gerade.kurven).m.length;
  expect([0.49, 0.5].map(punkte)).toEqual([2, 3]);
  expect(mischeStand(a, b, 0.49).gradeKnoten.map(({ id }) => id)).toEqual(['a']);
  expect(mischeStand(a, b, 0.5).gradeKnoten).toMatchObject([
    { id: 'a', staerke: 0.4, werte: { sat: 1.5 } },
    b.gradeKnoten[1],
  ]);
});

const reihe = [kf(0, { sat: 0 }), kf(4, { sat: 1 })];

it.each([
  { von: 1, bis: undefined, zeiten: [0, 0.375, 0.75, 1.125, 1.5, 1.875, 2.25, 2.625, 3] },
  { von: 0, bis: 1, zeiten: [0, 0.25, 0.5, 0.75, 1] },
  { von: 0, bis: undefined, zeiten: [0, 4] },
  { von: 3.9, bis: 6, zeiten: [0, 0.1, 2.1] },
  { von: 4, bis: undefined, zeiten: [0] },
])('colour keyframes cut to $von–$bis keep the states of those moments', ({ von, bis, zeiten }) => {
  const teil = farbKfAusschnitt(reihe, von, bis)!;
  expect(teil.map(({ t }) => t)).toEqual(zeiten.map((t) => expect.closeTo(t, 9)));
  for (const { t, grade } of teil) {
    expect(grade!.sat).toBeCloseTo(standBei({ farbKf: reihe }, von + t).grade!.sat as number, 9);
  }
});

it('a cut at a keyframe takes the keyframe itself, switches included', () => {
  const mitte = kf(1, { sat: 1 }, [knoten('k', 1, 0.2)]);
  const farbKf = [kf(0, null, [knoten('k', 1, 0.9)]), mitte, kf(2, { sat: 2 }, [knoten('k', 1)])];
  expect(farbKfAusschnitt(farbKf, 1 + 1e-9)).toEqual([
    { ...mitte, t: 0 },
    { ...farbKf[2], t: 1 },
  ]);
  expect(farbKfAusschnitt([mitte], 3)).toEqual([{ ...mitte, t: 0 }]);
  expect(farbKfAusschnitt([], 0)).toBeUndefined();
});
