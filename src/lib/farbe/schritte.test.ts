/*
 * Checks how changes to the steps of a clip's grade behave with and without colour keyframes. Most
 * functions under test take a clip and return only the fields that change, so each result is laid
 * over the clip before the next call. Results are read back as the state at a time, as the chain
 * of grading steps or as the steps that clipSchritte gives. Step 0 is the clip's own grade, and
 * the entries of gradeKnoten count from 1.
 */
import { expect, test } from 'vitest';
import { clipSchritte } from '../effekte/looks.ts';
import type { Clip } from '../projekt/typen.ts';
import { gradeAktiv } from './aktiv.ts';
import { standBei } from './farbkeyframes.ts';
import { gradeKette } from './kette.ts';
import {
  allesAus,
  alleUmschalten,
  einfachAnschalten,
  type Farbfelder,
  farbKfUmschalten,
  gesamtstaerkeSetzen,
  neuerKnoten,
  schrittAus,
  schrittEinsetzen,
  schrittEntfernen,
  schrittSetzen,
  schrittUmschalten,
} from './schritte.ts';

/** A clip whose grade is changed by what the functions under test give. */
function probeclip(anfang: Farbfelder = {}) {
  let clip = anfang;
  return {
    stand: () => clip,
    bei: (zeit: number) => standBei(clip, zeit),
    aendern<A extends unknown[]>(
      tun: (clip: Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>, ...werte: A) => Farbfelder,
      ...werte: A
    ) {
      // A field that the function leaves out keeps its value, while one returned as undefined
      // replaces it; that is how farbKf goes away when keyframes are switched off.
      clip = { ...clip, ...tun(clip, ...werte) };
    },
  };
}

test('a change counts at the playhead, steps come, go and are switched all along the clip', () => {
  const { stand, bei, aendern } = probeclip({ grade: { sat: 0.5 } });
  aendern(farbKfUmschalten, 1);
  aendern(schrittSetzen, 3, 0, { sat: 2 });
  expect(stand().farbKf!.map(({ t, grade }) => [t, grade?.sat])).toEqual([
    [1, 0.5],
    [3, 2],
  ]);

  aendern(schrittEinsetzen, 2, neuerKnoten({ id: 'a' }));
  aendern(schrittEinsetzen, 2, neuerKnoten({ id: 'b' }));
  // A time of 1.01 is near enough to the keyframe at 1 to change that one; a third keyframe would
  // show up in the lists below.
  aendern(schrittSetzen, 1.01, 2, { look: 'noir' });
  aendern(schrittUmschalten, 2, 2);
  // Switched at 2, between the keyframes, yet step 2 has to be off at 1 and 3 as well.
  expect([1, 2, 3].map((zeit) => [1, 2].map((nummer) => schrittAus(bei(zeit), nummer)))).toEqual(
    Array(3).fill([false, true]),
  );
  aendern(schrittEntfernen, 2, 1);
  expect(stand().farbKf!.map(({ gradeKnoten }) => gradeKnoten.map(({ id }) => id))).toEqual([['b'], ['b']]);

  // Taken before the keyframes go, because the clip must keep the look it had at this time. Time 2
  // is half-way from 1 to 3, so sat is 0.5 + (2 - 0.5) / 2 = 1.25.
  const mitte = bei(2);
  aendern(farbKfUmschalten, 2);
  expect(stand()).toMatchObject({ ...mitte, farbKf: undefined });
  expect(stand().grade!.sat).toBeCloseTo(1.25, 1);
});

test('a step that is off by either of its switches is on after one press', () => {
  const { bei, aendern } = probeclip({
    grade: { aus: true },
    gradeKnoten: [neuerKnoten({ werte: { aus: true } }), neuerKnoten({ aus: true })],
  });
  expect(allesAus(bei(0))).toBe(true);
  aendern(schrittUmschalten, 0, 1);
  expect([0, 1, 2].map((nummer) => schrittAus(bei(0), nummer))).toEqual([true, false, true]);
  // One step is still on, so this press switches everything off. The next one switches on all
  // three, including steps 0 and 2, which were off before.
  aendern(alleUmschalten, 0);
  expect(allesAus(bei(0))).toBe(true);
  aendern(alleUmschalten, 0);
  expect([0, 1, 2].some((nummer) => schrittAus(bei(0), nummer))).toBe(false);
});

test.each([false, true])('the whole correction can be weakened, with colour keyframes: %s', (mitKf) => {
  const { stand, bei, aendern } = probeclip({ grade: { look: 'noir' } });
  if (mitKf) {
    aendern(farbKfUmschalten, 0);
    aendern(schrittSetzen, 2, 0, { sat: 0.5 });
  }
  aendern(gesamtstaerkeSetzen, 0, 0.4);
  // The second call has to find the step that the first one made and set its strength to 0.3,
  // neither wrapping it again nor multiplying to 0.12.
  aendern(gesamtstaerkeSetzen, 0, 0.3);
  expect(bei(0)).toMatchObject({
    grade: { look: null },
    gradeKnoten: [{ id: 'k_einfach', staerke: 0.3, werte: { look: 'noir' } }],
  });
  // The keyframe at 2 gets the same step, since the steps run all along the clip, but keeps full
  // strength there.
  if (mitKf) expect(bei(2).gradeKnoten[0]).toMatchObject({ staerke: 1, werte: { sat: 0.5 } });
  expect(stand().gradeKnoten).toHaveLength(1);
});

test('switching all colours off takes the filter and the plain sliders along, and brings them back', () => {
  const clip = { farbe: { helligkeit: -0.3 }, effekte: ['sw'] };
  const aus = { ...clip, ...alleUmschalten(clip, 0) };
  expect(clipSchritte(aus)).toEqual(clipSchritte({ effekte: ['sw'] }));
  expect(allesAus(standBei(aus, 0), aus)).toBe(true);
  // Works from the switched-off clip alone, so whatever is needed to bring back the -0.3 must be
  // stored in its fields.
  const wieder = { ...aus, ...alleUmschalten(aus, 0) };
  expect(clipSchritte(wieder)).toEqual(clipSchritte(clip));
});

test('at no strength a clip shows its original, and its steps come back as strong as they were', () => {
  const schwach = neuerKnoten({ id: 'ki', werte: { kontrast: 2, sat: 0 }, staerke: 0.5 });
  const clip = { grade: { sat: 0.2 }, gradeKnoten: [schwach], farbe: { helligkeit: -0.3 } };
  const aus = { ...clip, ...gesamtstaerkeSetzen(clip, 0, 0) };
  expect(gradeKette(aus).some((schritt) => gradeAktiv(schritt))).toBe(false);
  expect(clipSchritte(aus)).toEqual([]);
  const wieder = { ...aus, ...gesamtstaerkeSetzen(aus, 0, 1) };
  // The grade has become a step of its own at 1, and the one after it returns to its earlier 0.5
  // instead of the requested 1.
  expect(wieder.gradeKnoten?.map(({ staerke }) => staerke)).toEqual([1, 0.5]);
  expect(clipSchritte(wieder)).toEqual(clipSchritte(clip));
});

test.each<[string, (clip: Farbfelder) => Farbfelder]>([
  ['weakened', (clip) => gesamtstaerkeSetzen(clip, 0, 0.2)],
  ['switched off', (clip) => alleUmschalten(clip, 0)],
])('when all colours are %s, what is covered beside them stays so', (_, aendern) => {
  const fenster = { an: true };
  const abdeckung = neuerKnoten({ id: 'gesicht', werte: { weich: 1, fenster } });
  const clip = { grade: { look: 'noir' }, gradeKnoten: [abdeckung] };
  const neu = { ...clip, ...aendern(clip) };
  // The step with a window and blur must come through unchanged and still be last; the check below
  // makes sure that the rest did change.
  expect(neu.gradeKnoten?.at(-1)).toEqual(abdeckung);
  expect(gradeKette(neu)).not.toEqual(gradeKette(clip));
});

test.each<[string, typeof schrittUmschalten | typeof alleUmschalten]>([
  ['everything', alleUmschalten],
  ['its own step', schrittUmschalten],
])('whoever moves a simple slider sees that, though %s was off', (_, ausschalten) => {
  const { stand, aendern } = probeclip({
    grade: { sat: 0.5 },
    gradeKnoten: [neuerKnoten({ werte: { look: 'noir' } })],
  });
  aendern(ausschalten, 0, 0);
  aendern(einfachAnschalten, 0);
  aendern(schrittSetzen, 0, 0, { sat: 2 });
  // Both ways of switching off must end in the same chain: the slider's new 2 in its own step and
  // the noir step after it. Fields that a step lacks are read as neutral.
  expect(gradeKette(stand()).map(({ sat, look }) => [sat ?? 1, look ?? null])).toEqual([
    [2, null],
    [1, 'noir'],
  ]);
});
