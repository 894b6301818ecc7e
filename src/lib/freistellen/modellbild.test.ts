/*
 * Checks the arithmetic around the models without running one: the size a picture is given, the
 * order and range of its colours, the mask made from raw numbers, and the curve that then shapes
 * its edge.
 */
import { expect, test } from 'vitest';
import { kantenkurve } from './maske.ts';
import { bildZuTensor, MODELLBILDER } from './modellbild.ts';

test('the model for persons sees a picture in multiples of 32, and never a line', () => {
  const { mass } = MODELLBILDER.person;
  // 1080 * 288 / 1920 is 162, which rounds to 5 * 32.
  expect(mass({ b: 1920, h: 1080 })).toEqual({ b: 288, h: 160 });
  expect(mass({ b: 100, h: 10 })).toEqual({ b: 288, h: 32 });
  expect(mass({ b: 1080, h: 1920 }, 224)).toEqual({ b: 128, h: 224 });
});

test('colours reach a model plane by plane', () => {
  const pixel = Uint8ClampedArray.of(255, 0, 0, 255, 0, 255, 0, 255);
  expect([...bildZuTensor(pixel, 1)]).toEqual([1, -1, -1, 1, -1, -1]);
  expect([...bildZuTensor(pixel, 0.5)]).toEqual([0.5, -0.5, -0.5, 0.5, -0.5, -0.5]);
});

test('a mask of things uses the whole range, unless the model saw nothing', () => {
  const { deckung } = MODELLBILDER.objekt;
  // The span is 2.5, so 0 lies at 1 / 2.5 of it: 102.
  expect([...deckung([-1, 0, 1.5])]).toEqual([0, 102, 255]);
  expect([...deckung([0.7, 0.7])]).toEqual([0, 0]);
});

test('an edge gets as soft and as tight as the user wants it', () => {
  const bei = (wert: number, weichheit: number, beschnitt: number) =>
    kantenkurve({ weichheit, beschnitt })[wert];
  // Softness 0 counts as 0.02, so the ramp covers only about five values around 127.5.
  expect([bei(120, 0, 0), bei(135, 0, 0)]).toEqual([0, 255]);
  expect([bei(0, 1, 0), bei(64, 1, 0), bei(255, 1, 0)]).toEqual([0, 64, 255]);
  expect([bei(102, 1, 0.4), bei(255, 1, 0.4)]).toEqual([0, 255]);
});
