/*
 * Checks that the table of transitions is complete, how types are named, and the limits that clip
 * lengths set for a duration.
 */
import { expect, test } from 'vitest';
import type { Clip } from '../projekt/typen.ts';
import { neueUebergangsDauer, uebergangsDauerBegrenzen } from './dauer.ts';
import { UEBERGAENGE, UEBERGANGS_GRUPPEN, uebergangsLabel } from './tabelle.ts';

/**
 * Only what a clip's duration needs; the cast hides that all other fields are missing.
 */
const clip = (dauer: number) => ({ in: 0, out: dauer, speed: 1 }) as Clip;

test('the groups of the transitions tab hold all 58 kinds, none twice', () => {
  const groessen = UEBERGANGS_GRUPPEN.map((g) => UEBERGAENGE.filter((zeile) => zeile.group === g).length);
  expect(groessen).toEqual([12, 12, 14, 9, 8, 3]);
  expect(new Set(UEBERGAENGE.map((zeile) => zeile.type)).size).toBe(58);
});

test('a transition from a newer version shows its own name', () => {
  expect(uebergangsLabel('fade')).toBe('Blende');
  expect(uebergangsLabel('custom')).toBe('Eigener Übergang');
  expect(uebergangsLabel('wirbel')).toBe('wirbel');
});

test.each([
  { laenge: 10, neu: 0.5 },
  { laenge: 0.4, neu: 0.32 },
  { laenge: 0.1, neu: 0.1 },
])('a new transition beside a clip of $laenge s takes $neu s', ({ laenge, neu }) => {
  // 80 % of the shorter clip, held between 0.1 and 0.5: 8 becomes 0.5, 0.32 stays, 0.08 becomes
  // 0.1.
  expect(neueUebergangsDauer(clip(20), clip(laenge))).toBeCloseTo(neu);
});

test('a transition never swallows the shorter of its clips', () => {
  // 90 % of the shorter clip: 0.9 * 2 = 1.8.
  expect(uebergangsDauerBegrenzen(5, clip(2), clip(3))).toBeCloseTo(1.8);
  expect(uebergangsDauerBegrenzen(0, clip(2), clip(3))).toBeCloseTo(0.1);
});
