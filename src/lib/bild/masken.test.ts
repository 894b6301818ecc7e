/*
 * Checks that masks keep their outlines right while shapes are added over time and points are
 * moved, added or removed. The edits return a new mask, so several of them can be chained and one
 * starting mask can serve several tests.
 */
import { describe, expect, test } from 'vitest';
import type { ClipMaske } from '../projekt/stile.ts';
import {
  formFesthalten,
  maskeNeu,
  maskenAktiv,
  punkteBei,
  punktHinzu,
  punktSetzen,
  punktWeg,
} from './masken.ts';

/**
 * The shapes are stored out of order on purpose, since `punkteBei` has to sort them. The earlier
 * point has no handle, which counts as length zero when mixing: halfway, 0.2 becomes 0.1.
 */
const bewegt: ClipMaske = {
  ...maskeNeu('m'),
  formen: [
    { t: 2, punkte: [{ x: 1, y: 0, raus: [0.2, 0] }] },
    { t: 0, punkte: [{ x: 0, y: 0 }] },
  ],
};

test('an outline moves between its shapes and holds before and after them', () => {
  expect(punkteBei(bewegt, -1)).toEqual([{ x: 0, y: 0 }]);
  expect(punkteBei(bewegt, 1)).toEqual([{ x: 0.5, y: 0, raus: [0.1, 0] }]);
  expect(punkteBei(bewegt, 5)).toEqual([{ x: 1, y: 0, raus: [0.2, 0] }]);
});

describe('a moved point', () => {
  const maske = maskeNeu('m', 'frei');

  test('changes a still shape for all times', () => {
    const neu = punktSetzen(maske, 3, 1, 0.12345, 0.7);
    expect(neu.formen).toHaveLength(1);
    expect(neu.formen[0]!.punkte[1]).toEqual({ x: 0.123, y: 0.7 });
    expect(maske.formen[0]!.punkte[1]).toEqual({ x: 0.65, y: 0.32 });
  });

  test('gives a moving mask a shape of its own, away from all others', () => {
    const beweglich = formFesthalten(maske, 2);
    // 2.01 is within 0.02 of the shape at 2 and changes that one; 1.0304 is near none and adds a
    // shape at 1.03.
    const neu = punktSetzen(punktSetzen(beweglich, 2.01, 0, 0.5, 0.5), 1.0304, 0, 0.1, 0.1);
    expect(neu.formen.map(({ t, punkte }) => [t, punkte[0]!.x])).toEqual([
      [0, 0.35],
      [1.03, 0.1],
      [2, 0.5],
    ]);
    expect(neu.formen[1]!.punkte[2]).toEqual({ x: 0.7, y: 0.7 });
  });
});

test('points come and go in every shape, down to a triangle', () => {
  const vier = punktSetzen(formFesthalten(maskeNeu('m'), 1), 1, 0, 0, 0);
  // The last point's successor is the first, so the new point lies on the closing edge and differs
  // in the shape whose corner was moved to 0.
  const fuenf = punktHinzu(vier, 3);
  expect(fuenf.formen.map(({ punkte }) => punkte[4])).toEqual([
    { x: 0.25, y: 0.5 },
    { x: 0.125, y: 0.375 },
  ]);
  const drei = punktWeg(punktWeg(punktWeg(fuenf, 4), 0), 0);
  expect(drei.formen.map(({ punkte }) => punkte.length)).toEqual([3, 3]);
});

test('masks that are off or have no area leave the clip whole', () => {
  // One mask is switched off, and the other has a single point where three are needed.
  expect(maskenAktiv([{ ...maskeNeu('m'), an: false }, bewegt])).toBe(false);
  expect(maskenAktiv([bewegt, maskeNeu('m')])).toBe(true);
});

test('a point more leaves a round mask round, and a straight edge straight', () => {
  const [, neuer] = punktHinzu(maskeNeu('m', 'ellipse'), 0).formen[0]!.punkte;
  // Splitting the bent edge lands on the circle of radius 0.25, whereas the middle of the straight
  // line would lie well inside it.
  expect(Math.hypot(neuer!.x - 0.5, neuer!.y - 0.5)).toBeCloseTo(0.25, 3);
  expect(neuer!.raus).toBeDefined();
  expect(punktHinzu(maskeNeu('m'), 0).formen[0]!.punkte[1]).toEqual({ x: 0.5, y: 0.25 });
});
