import { expect, test } from 'vitest';
import type { Farbknoten } from '../projekt/farbtypen.ts';
import { standBei } from './farbkeyframes.ts';
import {
  farbKfUmschalten,
  schrittAnhaengen,
  schrittEntfernen,
  schrittSetzen,
  schrittUmschalten,
} from './schritte.ts';

const knoten = (id: string): Farbknoten => ({
  ...{ id, name: id, typ: 'farbe', version: 1, aus: false, staerke: 1, raum: 'bt709' },
  werte: {},
  herkunft: { art: 'manuell' },
});

test('a change counts at the playhead, steps come, go and are switched all along the clip', () => {
  let clip: Parameters<typeof schrittSetzen>[0] = { grade: { sat: 0.5 } };
  const aendern = (felder: typeof clip) => {
    clip = { ...clip, ...felder };
  };
  aendern(farbKfUmschalten(clip, 1));
  aendern(schrittSetzen(clip, 3, 0, { sat: 2 }));
  expect(clip.farbKf!.map(({ t, grade }) => [t, grade?.sat])).toEqual([
    [1, 0.5],
    [3, 2],
  ]);

  aendern(schrittAnhaengen(clip, 2, knoten('a')));
  aendern(schrittAnhaengen(clip, 2, knoten('b')));
  aendern(schrittSetzen(clip, 1.01, 2, { look: 'noir' }));
  aendern(schrittUmschalten(clip, 2, 2));
  expect(clip.farbKf!.map(({ gradeKnoten }) => gradeKnoten.map(({ werte }) => werte.aus ?? false))).toEqual([
    [false, true],
    [false, true],
  ]);
  aendern(schrittEntfernen(clip, 2, 1));
  expect(clip.farbKf!.map(({ gradeKnoten }) => gradeKnoten.map(({ id }) => id))).toEqual([['b'], ['b']]);

  const mitte = standBei(clip, 2);
  aendern(farbKfUmschalten(clip, 2));
  expect(clip).toMatchObject({ ...mitte, farbKf: undefined });
  expect(clip.grade!.sat).toBeCloseTo(1.25, 1);
});
