import { expect, it } from 'vitest';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import { mischeStand, standBei } from './farbkeyframes.ts';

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
