/*
 * Runs made-up choices through the whole path from learning event to pair, training, storage and
 * ranking, then checks a single training step by its numbers. The pairs differ in their first
 * feature alone, so the other weights stay at 0 and the results can be worked out by hand.
 */
import { expect, test } from 'vitest';
import type { VelmiPaar } from '../projekt/lernen.ts';
import { lernEreignisNeu, paarAusEreignis } from './lernbeispiele.ts';
import { modellPruefen, rankerVon } from './rangmodell.ts';
import { lernSchritt, modellTrainieren } from './rangtraining.ts';

/**
 * The length has to equal that of `MERKMALE`, or the pairs are sorted out before training.
 */
const merkmale = (wert: number) => [wert, 0, 0, 0, 0, 0];

/** Choices of the user: each time the recording whose picture fits better. */
const paare = (gruppen: string[]): VelmiPaar[] =>
  gruppen.map((gruppe, i) => {
    const ereignis = lernEreignisNeu({
      projektId: 'Film',
      variantenId: gruppe,
      planVersion: 's=',
      kommentar: 'andere Szene',
      geltung: 'projekt',
      herkunft: 'nutzer',
    });
    const [a, b] = [
      { id: `a${i}`, merkmale: merkmale(0.8) },
      { id: `b${i}`, merkmale: merkmale(0.2) },
    ];
    return paarAusEreignis(ereignis, 'broll', gruppe, a, b)!;
  });

test('the model learns what the user prefers, and a version that is no better stays out', () => {
  // Three groups hold back one, the first by name: the two pairs of ad-1 test, the other four
  // teach. Weights of 0 score both sides alike, and a tie is no hit, hence 0 % before.
  const beispiele = paare(['ad-1', 'ad-1', 'ad-2', 'ad-2', 'ad-2', 'ad-3']);
  const erste = modellTrainieren(null, beispiele, 'Film', 'projekt');
  expect(erste).toMatchObject({
    aktiviert: true,
    grund: 'Von 0 % auf 100 % auf 2 zurückgehaltenen Beispielen. Fassung 1 ist aktiv.',
    lernPaare: 4,
    pruefPaare: 2,
  });
  expect(modellPruefen(JSON.parse(JSON.stringify(erste.neu)))).toEqual(erste.neu);
  expect(['Film', 'Anderer'].map((projekt) => rankerVon(erste.neu, projekt) !== null)).toEqual([true, false]);
  // The second training starts at 100 %, which can't be beaten, and an equal result isn't enough.
  expect(modellTrainieren(erste.neu, beispiele, 'Film', 'projekt')).toMatchObject({
    trainiert: true,
    aktiviert: false,
    neu: null,
  });
});

// Six pairs pass the minimum, but a single group leaves none to hold back.
test.each([
  ['too few examples', ['ad-1', 'ad-2'], /^2 bestätigte Beispiele/],
  ['examples of one ad', Array(6).fill('ad-1'), /derselben Materialfamilie/],
])('%s teach nothing', (_, gruppen, grund) => {
  const ergebnis = modellTrainieren(null, paare(gruppen), 'Film', 'projekt');
  expect(ergebnis).toMatchObject({ trainiert: false, grund: expect.stringMatching(grund) });
});

test('a step moves the weights towards the choice, however sure they were', () => {
  const null6 = merkmale(0);
  // At a margin of 0 the pull is 0.5, times the rate of 0.25.
  expect(lernSchritt(null6, merkmale(1), null6)).toEqual([0.125, 0, 0, 0, 0, 0]);
  for (const rand of [800, -800]) {
    // At 800 the pull vanishes, at -800 it is a full 1. Decay is 0 here because it would move such
    // large weights by 2.
    expect(lernSchritt(merkmale(rand), merkmale(1), null6, 0.25, 0)[0]).toBeCloseTo(
      rand < 0 ? rand + 0.25 : rand,
    );
  }
  expect(() => lernSchritt(null6, [1], null6)).toThrow('Merkmalslängen');
});
