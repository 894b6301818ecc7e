/*
 * Checks that a colour window follows the hand in the frame, however the picture is turned or
 * mirrored. The first test compares `fensterlage` before and after a change, so the conversion
 * into the picture and back must cancel out. The second reads the stored side lengths directly.
 */
import { expect, test } from 'vitest';
import { fensterVoll } from './fenster.ts';
import {
  type Fensterbild,
  fensterGedehnt,
  fensterGedreht,
  fensterlage,
  fensterVerschoben,
} from './fensterzug.ts';

const umriss = { mitte: { x: 500, y: 300 }, b: 400, h: 200, drehpunkt: { x: 500, y: 300 } };
const zelle = { x: 0, y: 0, b: 1000, h: 600 };

test.each([
  [0, false, false],
  [90, false, false],
  [30, true, false],
  [200, false, true],
])('a window stays under the hand in a picture turned by %d°, mirrored: %s, %s', (drehung, h, v) => {
  const bild: Fensterbild = { umriss: { ...umriss, drehung, zelle }, spiegel: { h, v } };
  const verlauf = [
    { t: 0, x: 0.3, y: 0.4 },
    { t: 4, x: 0.5, y: 0.5 },
  ];
  const fenster = fensterVoll({ drehung: 20, verlauf });
  const vorher = fensterlage(fenster, 2, bild);
  const weg = { x: 12, y: -7 };
  const danach = fensterlage(fensterVoll(fensterVerschoben(fenster, 2, bild, weg)), 2, bild);
  expect(danach.mitte.x - vorher.mitte.x).toBeCloseTo(weg.x);
  expect(danach.mitte.y - vorher.mitte.y).toBeCloseTo(weg.y);
  // Mirrored on one axis, the stored 20° becomes −5°, so the frame shows 30 + 5 = 35° where it
  // showed 10°.
  expect(
    fensterlage(fensterVoll(fensterGedreht(fenster, bild, 25)), 2, bild).drehung - vorher.drehung,
  ).toBeCloseTo(25);
});

test('a side grows as far as the hand pulls it, to both sides of the middle', () => {
  const bild: Fensterbild = { umriss: { ...umriss, drehung: 0, zelle }, spiegel: { h: false, v: false } };
  const fenster = fensterVoll({ b: 0.5, h: 0.5, drehung: 90 });
  const gedehnt = fensterGedehnt(fenster, bild, 90, { x: 1, y: 0 }, { x: 0, y: 20 });
  // At 90° the downward pull runs along the width: 0.5 + 2 × 20 / 400 = 0.6.
  expect(gedehnt.b).toBeCloseTo(0.6);
  expect(gedehnt.h).toBe(0.5);
  // 0.5 − 2 × 900 / 400 = −4 is held at the smallest side.
  expect(fensterGedehnt(fenster, bild, 90, { x: -1, y: 0 }, { x: 0, y: 900 }).b).toBe(0.02);
});
