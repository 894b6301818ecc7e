/*
 * Checks that the picture store drops rows by order of storing, not of use, and that keys depend
 * on the questions and their order. The first test's count needs a store that is still empty.
 */
import { expect, it } from 'vitest';
import { bildnotenGemerkt, bildnotenMerken, bildSchluessel, bildSpeicherStand } from './bildspeicher.ts';

it('the 601st picture takes the place of the first, even if that was asked for a moment ago', () => {
  const schluessel = (n: number) => bildSchluessel(`data:${n}`, ['a dog']);
  for (let n = 0; n < 600; n++) bildnotenMerken(schluessel(n), [n]);
  expect(bildnotenGemerkt(schluessel(0))).toEqual([0]);
  bildnotenMerken(schluessel(600), [600]);
  expect(bildSpeicherStand()).toEqual({ eintraege: 600 });
  // A Map keeps insertion order, so the read of key 0 didn't save it.
  expect(bildnotenGemerkt(schluessel(0))).toBeUndefined();
  expect(bildnotenGemerkt(schluessel(1))).toEqual([1]);
});

it('other questions, or the same in another order, are asked anew', () => {
  const namen = [['a dog', 'a cat'], ['a cat', 'a dog'], ['a dog']].map((fragen) =>
    bildSchluessel('data:1', fragen),
  );
  expect(new Set(namen).size).toBe(3);
});
