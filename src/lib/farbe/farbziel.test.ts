/*
 * Checks which clip the colour tools change for a given playhead and selection, and which grade is
 * handed on from it. The first test builds one timeline and asks again and again; the second reads
 * a clip with keyframes before, within and after its length.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { farbziel, mitGezeigtemGrade } from './farbziel.ts';

test('of the films that show the selected one is graded, or else the uppermost; a title, a sound or a film elsewhere counts for nothing', () => {
  const { store, a, legen } = schnittplatz();
  const unten = legen('v1', 0);
  const oben = legen('v2', 5);
  const titel = a.addTextClip('v3', 0)!;
  const spaeter = legen('v1', 20);
  const ton = a.addClip('audio', 'a1', 0)!;
  const ziel = (playhead: number, ...gewaehlte: string[]) => {
    a.setPlayhead(playhead);
    a.select(gewaehlte);
    return farbziel(store.getState())?.id;
  };
  expect(ziel(1)).toBe(unten);
  expect(ziel(6)).toBe(oben);
  expect(ziel(6, unten)).toBe(unten);
  // The selected clip only starts at 20, so at 6 the selection has no say.
  expect(ziel(6, spaeter)).toBe(oben);
  expect(ziel(21, spaeter)).toBe(spaeter);
  expect(ziel(1, titel)).toBe(unten);
  expect(ziel(1, ton)).toBe(unten);
  expect(ziel(6, unten, spaeter)).toBe(unten);
  expect(ziel(17)).toBeUndefined();
  a.patchClip(oben, { disabled: true });
  expect(ziel(6)).toBe(unten);
});

test('others get the grade that a clip shows at the playhead, whatever was changed last', () => {
  const { legen, clip } = schnittplatz();
  const farbKf = [0, 4].map((t) => ({ t, grade: { sat: t / 4 }, gradeKnoten: [] }));
  const verlauf = clip(legen('v1', 10, { grade: { sat: 1 }, farbKf }));
  // Times beside the clip are held to its ends; 12 is clip time 2, halfway between the keyframes,
  // where the soft step also gives 0.5.
  expect([0, 12, 99].map((kopf) => mitGezeigtemGrade(verlauf, kopf).grade!.sat)).toEqual([0, 0.5, 1]);
});
