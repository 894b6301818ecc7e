/*
 * Checks moving and removing of keyframes that share a mark across several properties, with one
 * map whose times differ by hundredths of a second.
 */
import { expect, it } from 'vitest';
import { kfEntferneBei, kfVerschiebe } from './karte.ts';

const karte = {
  scale: [
    { t: 1, v: 1 },
    { t: 3.02, v: 2 },
  ],
  posX: [{ t: 1.01, v: 3 }],
  leer: [],
};

it('a mark takes the keys of all chosen properties along and replaces those at its new place', () => {
  // The key at 3.02 is less than 0.04 s from the target 3, so it gives way; the empty list drops
  // out.
  expect(kfVerschiebe(karte, null, 1, 3, 10)).toEqual({ scale: [{ t: 3, v: 1 }], posX: [{ t: 3, v: 3 }] });
  // Time 30 is clamped to the clip length of 10.
  expect(kfVerschiebe(karte, ['posX'], 1, 30, 10)).toEqual({ scale: karte.scale, posX: [{ t: 10, v: 3 }] });
  expect(kfVerschiebe(undefined, null, 1, 3, 10)).toBeUndefined();
});

it('removing the last key leaves no keyframe map behind', () => {
  expect(kfEntferneBei(karte, null, 1)).toEqual({ scale: [{ t: 3.02, v: 2 }] });
  expect(kfEntferneBei({ posX: karte.posX }, ['posX'], 1)).toBeUndefined();
  // At exactly 0.04 s lies another mark.
  expect(kfEntferneBei({ posX: [{ t: 0.04, v: 1 }] }, null, 0)).toEqual({ posX: [{ t: 0.04, v: 1 }] });
});
