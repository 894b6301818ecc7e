/*
 * Checks that a difference, sent through JSON and applied to the old value, gives exactly the new
 * one. Random pairs cover the general case; fixed examples show that a small edit stays small and
 * that a difference is refused where it doesn't fit.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { anwenden, istUnterschied, unterschied } from './unterschied.ts';

const json = (wert: unknown) => JSON.parse(JSON.stringify(wert));

/** Few names and ids, so that two values have much in common; some of them mean something to the language. */
const name = fc.constantFrom('a', 'b', 'id', 'wert', 'liste', '__proto__', 'constructor', '1');
const { wert } = fc.letrec<{ wert: unknown }>((tie) => {
  // Undefined is among the values because such a field has to count as absent.
  const felder = fc.dictionary(name, fc.oneof({ maxDepth: 4 }, tie('wert'), fc.constant(undefined)), {
    maxKeys: 5,
    noNullPrototype: true,
  });
  // The id is set last and replaces a random one, so these lists can be matched by id.
  const satz = fc
    .tuple(fc.constantFrom('x', 'y', 'z', 'u', 'v'), felder)
    .map(([id, rest]) => ({ ...rest, id }));
  return {
    wert: fc.oneof(
      { maxDepth: 4, withCrossShrink: true },
      fc.constantFrom(0, 1, '', 'x', null, true, Number.NaN),
      felder,
      fc.uniqueArray(satz, { selector: ({ id }) => id }),
      fc.array(tie('wert'), { maxLength: 3 }),
    ),
  };
});

test('a difference makes the new value of the old one, to the letter', () => {
  fc.assert(
    fc.property(wert, wert, (alt, neu) => {
      const anders = unterschied({ alt }, { alt: neu });
      const gelesen = anders && json(anders);
      if (gelesen) expect(istUnterschied(gelesen)).toBe(true);
      // No difference means that the old value must already read like the new one.
      const ergebnis = gelesen ? anwenden(json({ alt }), gelesen) : { alt };
      // Comparing text also catches a changed order of fields, which toEqual would let pass.
      expect(JSON.stringify(ergebnis)).toBe(JSON.stringify({ alt: neu }));
    }),
    { numRuns: 500 },
  );
});

test('a cut in a long film is a short difference', () => {
  const clips = Array.from({ length: 3000 }, (_, i) => ({ id: `c${i}`, start: i, out: i + 1 }));
  const neu = clips.toSpliced(
    1500,
    1,
    { ...clips[1500]!, out: 1500.5 },
    { id: 'neu', start: 1500.5, out: 1501 },
  );
  // Four pieces are enough: the run of 1500 clips before the cut, the changed clip, the new one,
  // and the run of 1499 after it.
  expect(JSON.stringify(unterschied({ clips }, { clips: neu })).length).toBeLessThan(200);
});

test('what doesn’t belong to a value leaves it alone', () => {
  // This keeps one record from index 1, so it needs a list of at least two.
  const anders = unterschied({ clips: [{ id: 'a' }, { id: 'b' }] }, { clips: [{ id: 'b' }] })!;
  expect(() => anwenden({ clips: [{ id: 'a' }] }, anders)).toThrow('passt nicht');
  expect(() => anwenden({}, anders)).toThrow('passt nicht');
  for (const fremd of [null, [], {}, { felder: [['a']] }, { liste: [[-1, 2]] }, { felder: [], weg: [1] }])
    expect(istUnterschied(fremd)).toBe(false);
});
