/*
 * Runs tables of sizes and frame rates through the functions that pick a new project's format, and
 * compares whole results.
 */
import { expect, it } from 'vitest';
import { formatVon, haeufigsteBildrate } from './formate.ts';

it.each([
  ['a phone held upright', [1080, 1920, 29.97], [1080, 1920, 30]],
  ['a camera in 5.3K', [5312, 2988, 23.976], [3840, 2160, 24]],
  ['slow motion', [1920, 1080, 240], [1920, 1080, 60]],
  ['a screen of odd size', [1365, 767, 25], [1366, 768, 25]],
])('a project fits the video of %s', (_wovon, [width, height, fps], erwartet) => {
  expect(Object.values(formatVon({ width: width!, height: height!, fps: fps! }))).toEqual(erwartet);
});

// 24.83 rounds to 25, while 29.97 and 30 both count as 30 and win two to one. On a tie, the rate
// met first wins.
it.each([
  [[24.83, 29.97, 30], 30],
  [[25, 30, 30, 25], 25],
])('a project with videos of %j frames a second plays %d', (raten, erwartet) => {
  expect(haeufigsteBildrate(raten.map((fps) => ({ fps })))).toBe(erwartet);
});
