/*
 * Checks that reglerstelle and reglerwert undo each other, and that a neutral value strictly
 * inside the range bends the scale.
 */
import { expect, test } from 'vitest';
import { inSchritten, reglerstelle, reglerwert } from './reglerweg.ts';

const GROESSE = { min: 0.1, max: 4, neutral: 1 };

test('a neutral value inside the range lies in the middle of the track, and both ends are reached', () => {
  expect([0.1, 1, 4].map((wert) => reglerstelle(wert, GROESSE))).toEqual([0, 0.5, 1]);
  expect([0, 0.5, 1].map((stelle) => reglerwert(stelle, GROESSE, 0.01))).toEqual([0.1, 1, 4]);
});

test('every value comes back from its place', () => {
  for (let wert = 0.1; wert <= 4; wert += 0.01) {
    // Adding 0.01 repeatedly gathers floating-point error, and toBe compares exactly, so the value
    // is first put on a step.
    const gerundet = inSchritten(wert, GROESSE, 0.01);
    expect(reglerwert(reglerstelle(gerundet, GROESSE), GROESSE, 0.01)).toBe(gerundet);
  }
});

test('a range with its neutral value at an end, or without it, stays even', () => {
  expect(reglerstelle(0.25, { min: 0, max: 1, neutral: 0 })).toBe(0.25);
  // Zero lies outside 20 to 60, so the place is simply (30 - 20) / (60 - 20) = 0.25.
  expect(reglerstelle(30, { min: 20, max: 60, neutral: 0 })).toBe(0.25);
});
