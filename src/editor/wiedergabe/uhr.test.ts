/*
 * Steps the clock by hand with made-up times, so each expected second follows from the numbers
 * alone.
 */
import { expect, test } from 'vitest';
import { uhrMitMedien, uhrStarten, uhrWeiter } from './uhr.ts';

test('the clock goes with the frames, but no frame takes it far', () => {
  const start = uhrStarten(1000, 5);
  expect(uhrWeiter(start, 1016, 5, 60)).toMatchObject({ uhr: { zeit: 5.016 }, schreiben: false });
  // Eight seconds have passed, but one step is capped at two: 5 + 2 = 7.
  expect(uhrWeiter(start, 9000, 5, 60)).toMatchObject({ uhr: { zeit: 7 }, schreiben: true });
});

test('a playhead that somebody moved wins', () => {
  const { uhr } = uhrWeiter(uhrStarten(0, 5), 16, 20, 60);
  expect(uhr.zeit).toBeCloseTo(20.016);
  // After 16 ms nothing was written yet, so a playhead still at 20 counts as untouched.
  expect(uhrWeiter(uhr, 32, 20, 60).uhr.zeit).toBeCloseTo(20.032);
});

test('the film stops exactly at its end', () => {
  expect(uhrWeiter(uhrStarten(0, 9.99), 16, 9.99, 10)).toMatchObject({ uhr: { zeit: 10 }, amEnde: true });
});

test('the film waits for media that fall behind, but never goes back', () => {
  let { uhr } = uhrWeiter(uhrStarten(0, 5), 250, 5, 60);
  for (const jetzt of [500, 750]) ({ uhr } = uhrWeiter(uhr, jetzt, uhr.geschrieben, 60));
  // Now `zeit` is 5.75 and `davor` 5.5. A lag of 0.2 takes off 0.1; one of 2 stops at `davor`.
  expect(uhrMitMedien(uhr, 0.05).zeit).toBeCloseTo(5.75);
  expect(uhrMitMedien(uhr, 0.2).zeit).toBeCloseTo(5.65);
  expect(uhrMitMedien(uhr, 2).zeit).toBeCloseTo(5.5);
});
