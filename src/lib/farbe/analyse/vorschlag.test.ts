/*
 * Runs the automatic colour correction and its neighbours on tiny made-up pictures whose right
 * answers can be worked out by hand. Most tests measure such a picture, let a function propose
 * values, and then check either the numbers themselves or what `gradeFunktion` makes of single
 * colours with them. The warm picture measured at the top serves many of the tests, either as it
 * is or as a base on which single readings are replaced.
 */
import { expect, test } from 'vitest';
import type { Farbe } from '../farbe.ts';
import { gradeFunktion } from '../kette.ts';
import { aufnahmenAngleichen } from './aufnahmen.ts';
import { type Bildmessung, bildMessen, messungenMitteln, uneinigkeit } from './bildmessung.ts';
import { grundtonAbsicht } from './grundton.ts';
import { looksVorschlagen } from './lookvorschlag.ts';
import { korrekturVorschlagen } from './vorschlag.ts';

/** A picture of equal areas of colours. */
const bild = (...farben: readonly (readonly number[])[]) =>
  new Uint8ClampedArray(farben.flatMap((farbe) => Array(500).fill([...farbe, 255])).flat());

/**
 * Red lies above blue in both colours, by 16 and by 32 steps of 255, so the cast is warm. The
 * tones reach only from about 0.21 to 0.61, which makes the picture flat as well.
 */
const ABENDS = bildMessen(bild([60, 52, 44], [170, 154, 138]));

test('a flat picture in warm light gets black and white back and keeps most of its warmth', () => {
  const { werte, absicht, wirkt, schritte } = korrekturVorschlagen(ABENDS);
  expect([absicht.art, wirkt]).toEqual(['warm', true]);
  // 0.85 of the black at 0.208 would be 0.177, so the limit of 0.08 decides. `toEqual` also tells
  // 0 from -0.
  expect(werte.lift).toEqual({ r: 0, g: 0, b: 0, m: -0.08 });
  expect(werte.gain.m).toBe(0.12);
  // Red goes down and blue goes up, against the warm cast.
  expect(werte.gain.r).toBeCloseTo(-0.0399, 4);
  expect(werte.gain.b).toBeCloseTo(0.0427, 4);
  // The range is about 0.613 - 0.208 = 0.404, and 1 + 0.8 * (0.62 - 0.404) gives 1.173.
  expect(werte.primaer.kontrast).toBeCloseTo(1.173, 3);
  expect(schritte.map(({ was, getan }) => [was, getan])).toEqual([
    ['Schwarzpunkt', true],
    ['Weißpunkt', true],
    ['Farbstich', true],
    ['Kontrast', true],
    ['Farbintensität', false],
  ]);
  expect(schritte[0]!.text).toBe(
    'Der dunkelste Bildteil lag bei 20.8 %. Er wird um 8.0 Punkte abgesenkt — das Bild bekommt wieder richtiges Schwarz.',
  );
});

test.each<[string, ...number[]]>([
  ['fog', 190, 230, 235],
  ['a dim room', 20, 40, 70],
  ['twilight', 8, 60, 90],
])('a correction takes no detail from %s', (_, ...graue) => {
  const { werte } = korrekturVorschlagen(bildMessen(bild(...graue.map((wert) => [wert, wert, wert]))));
  // Grey goes in, so one channel is enough to follow the tone; green is taken.
  const neu = graue.map((wert) => gradeFunktion(werte)(wert / 255, wert / 255, wert / 255)[1]);
  expect(neu[0]).toBeGreaterThan(0);
  expect(neu.at(-1)).toBeLessThan(1);
  // Without duplicates and sorted, the list must still be the same: no two tones may merge or
  // change places.
  expect(neu).toEqual([...new Set(neu)].sort((a, b) => a - b));
});

test('protected colours hardly move, and the correction tells how much of it is left', () => {
  const schutz: Farbe[] = [
    [0.8, 0.1, 0.1],
    [0.2, 0.3, 0.7],
  ];
  const { werte, schritte } = korrekturVorschlagen(ABENDS, { schutz });
  for (const farbe of schutz) {
    const neu = gradeFunktion(werte)(...farbe);
    // The root of the mean squared change over the three channels, in shares of full brightness.
    expect(Math.hypot(...neu.map((wert, k) => wert - farbe[k]!)) / Math.sqrt(3)).toBeLessThanOrEqual(0.0201);
  }
  expect(schritte.at(-1)).toMatchObject({ was: 'Produktfarben', getan: true });
  // The pattern takes 1 to 99 %, so the correction has to be throttled without vanishing.
  expect(schritte.at(-1)!.text).toMatch(/^2 Farbe\(n\) geschützt: .* nur zu [1-9]\d? %\.$/);
});

test('a shot comes close to another, and equal ones stay as they are', () => {
  const kuehl = bildMessen(bild([50, 60, 75], [140, 155, 175]));
  const { werte, wirkt } = aufnahmenAngleichen(kuehl, ABENDS);
  expect(wirkt).toBe(true);
  const [r, , b] = gradeFunktion(werte)(140 / 255, 155 / 255, 175 / 255);
  // Before, red lies 35 steps below blue, about -0.137. At least half of that gap has to be gone.
  expect(r - b).toBeGreaterThan((140 - 175) / 255 / 2);
  // It names what it reaches, not what it would like to.
  const [dunkel, hell] = [140, 217].map((weiss) => bildMessen(bild([26, 26, 26], [weiss, weiss, weiss])));
  // The bright greys are 140 / 255 = 55 % and 217 / 255 = 85 %. The text has to give the 61 %
  // really reached beside the reference.
  expect(aufnahmenAngleichen(dunkel!, hell!).schritte[0]!.text).toBe(
    'Schwarz 10 % → 11 % (Referenz: 10 %), Weiß 55 % → 61 % (Referenz: 85 %).',
  );
  expect(aufnahmenAngleichen(ABENDS, ABENDS)).toMatchObject({ wirkt: false });
});

/**
 * Replaces single readings and keeps the rest of the warm picture, so the outcome of a test hangs
 * on the fields it names.
 */
const messung = (felder: Partial<Bildmessung>): Bildmessung => ({ ...ABENDS, ...felder });

// The first two rows have the same cast and differ in brightness alone: at 0.2 it counts as night,
// at 0.25 no longer.
test.each<[number, Farbe, string]>([
  [0.2, [-0.01, 0, 0.01], 'nacht'],
  [0.25, [-0.01, 0, 0.01], 'neutral'],
  [0.5, [-0.02, 0, 0.02], 'kuehl'],
])('in a picture of brightness %d a cast of %j counts as %s', (helligkeit, stich, art) => {
  expect(grundtonAbsicht(messung({ helligkeit, stich })).art).toBe(art);
});

test('looks that a hard or a pale picture can not bear are not suggested', () => {
  expect(looksVorschlagen(messung({ zuHell: 0.02 }), 'kino')).toEqual([
    {
      id: 'teal_orange',
      name: 'Teal & Orange',
      grund: 'einziger Treffer — das Bild liegt an der Grenze, bitte selbst beurteilen',
    },
  ]);
  expect(looksVorschlagen(messung({ farbigkeit: 0.1 }), 'natuerlich')).toEqual([
    {
      id: 'portra',
      name: 'Kodak Portra',
      grund: 'passt zu „Natürlich" und nimmt die Farben nicht weiter zurück',
    },
    { id: 'matt', name: 'Matt Fade', grund: expect.any(String) },
  ]);
});

test('several pictures count by their middle values, and very different ones as several shots', () => {
  const dunkel = bildMessen(bild([10, 10, 10], [40, 40, 40]));
  const mitte = messungenMitteln([ABENDS, dunkel]);
  // Of two values the middle one is their mean, so this holds for a median too.
  expect(mitte.schwarz).toBeCloseTo((ABENDS.schwarz + dunkel.schwarz) / 2);
  // Points are added up, not averaged: two pictures of two colours with 500 pixels each.
  expect(mitte.punkte).toBe(2000);
  expect(uneinigkeit([ABENDS, dunkel]).mehrereAufnahmen).toBe(true);
  expect(uneinigkeit([ABENDS])).toEqual({ wert: 0, mehrereAufnahmen: false });
});
