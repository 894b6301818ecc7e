/*
 * Pins the size of the table and the poses that animStand derives from it, at both ends of a clip
 * and in between. The eased values follow 1 - (1 - p)³, which gives 0.875 at half time.
 */
import { expect, test } from 'vitest';
import { ANIM_NEUTRAL, animStand } from './stand.ts';
import { ANIMATIONEN } from './tabelle.ts';

test('every side has its animations, none twice', () => {
  const ids = (seite: string) => ANIMATIONEN.filter((zeile) => zeile.seite === seite).map(({ id }) => id);
  // The set sizes add up to 51, so together with the length below they rule out a repeated id
  // within a side.
  expect(['ein', 'aus', 'kombo'].map((seite) => new Set(ids(seite)).size)).toEqual([21, 19, 11]);
  expect(ANIMATIONEN).toHaveLength(51);
});

test('a clip comes from its first pose to rest and leaves it at its end', () => {
  const animation = { ein: 'blenden', aus: 'links', dauerEin: 0.5, dauerAus: 1 };
  expect(animStand(animation, 0, 3).alpha).toBe(0);
  expect(animStand(animation, 0.25, 3).alpha).toBeCloseTo(0.875);
  expect(animStand(animation, 1.5, 3)).toEqual(ANIM_NEUTRAL);
  expect(animStand(animation, 3, 3)).toMatchObject({ alpha: 0, dx: -0.35 });
});

// On this clip of 2 s, 5 s are cut to 2, so u = 1 is half way; a length of 0 is raised to 0.05.
test.each([
  { fall: 'none at all', animation: undefined, u: 0, alpha: 1 },
  { fall: 'ids that the table lacks', animation: { ein: 'schrumpfen', aus: 'x' }, u: 0, alpha: 1 },
  { fall: 'longer than the clip', animation: { ein: 'blenden', dauerEin: 5 }, u: 1, alpha: 0.875 },
  { fall: 'no length', animation: { ein: 'blenden', dauerEin: 0 }, u: 0.05, alpha: 1 },
  { fall: 'the one length of older projects', animation: { ein: 'blenden', dauer: 2 }, u: 1, alpha: 0.875 },
])('an animation with $fall', ({ animation, u, alpha }) => {
  expect(animStand(animation, u, 2).alpha).toBeCloseTo(alpha);
});

test('a steady motion goes on for the whole clip', () => {
  // Both zooms are half way: 5 of 10 s here, 0.1 of the least 0.2 s below.
  expect(animStand({ kombo: 'langsamzoom' }, 5, 10).skal).toBeCloseTo(1.09);
  // A very short clip only sees the beginning.
  expect(animStand({ kombo: 'langsamzoom' }, 0.1, 0.1).skal).toBeCloseTo(1.09);
  // A quarter of a period at 0.45 Hz, where the sine reaches the full amplitude.
  expect(animStand({ kombo: 'schweben' }, 0.25 / 0.45, 10).dy).toBeCloseTo(0.018);
});
