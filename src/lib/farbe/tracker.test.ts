/*
 * Follows a drawn ball, an even wall and an oversized window through the tracker and compares the
 * places it reports, as shares of the picture, with the known ones.
 */
import { expect, test } from 'vitest';
import { graubild, Tracker } from './tracker.ts';

const B = 320;
const H = 180;
/** A patterned ball on a patterned ground, at a place and a brightness. */
const bild = (bx: number, by: number, licht = 1) =>
  graubild(
    Uint8ClampedArray.from({ length: 4 * B * H }, (_, i) => {
      // Every byte of a pixel gets the same value, so its brightness is that value, rounded.
      const [x, y] = [Math.floor(i / 4) % B, Math.floor(i / 4 / B)];
      const [dx, dy] = [x - bx, y - by];
      if (Math.hypot(dx, dy) < 20) return licht * (150 + 60 * Math.sin(dx / 3) * Math.cos(dy / 4));
      return licht * (60 + 30 * Math.sin(x / 11 + y / 7));
    }),
    B,
    H,
  );

test('a window follows what is in it, also while the light changes', () => {
  // At most 9 pixels across and about 5 down per step, within the nearby search of round(0.056 *
  // 320) = 18.
  const ort = (schritt: number) => [80 + 9 * schritt, 60 + 20 * Math.sin(schritt / 4)] as const;
  const tracker = new Tracker(bild(...ort(0)), { x: 80 / B, y: 60 / H }, { b: 0.2, h: 0.3 });
  for (let i = 1; i <= 20; i++) {
    const { orte, sicher } = tracker.folgen(bild(...ort(i), 1 - i / 60));
    expect(sicher).toBe(true);
    const { x, y } = orte[0]!;
    expect(Math.hypot(x * B - ort(i)[0], y * H - ort(i)[1])).toBeLessThan(2);
  }
});

test('on an even wall a window stays where it is', () => {
  // Every place differs by 0 here; the old one wins because it is tried first.
  const wand = graubild(new Uint8ClampedArray(4 * B * H).fill(128), B, H);
  const tracker = new Tracker(wand, { x: 0.5, y: 0.5 }, { b: 0.2, h: 0.3 });
  expect(tracker.folgen(wand)).toEqual({ sicher: true, orte: [{ x: 0.5, y: 0.5 }] });
});

test('a window as large as the picture stays where it is', () => {
  // Both sides are capped at 96 pixels, and the corner starts 48 pixels left of the picture.
  const tracker = new Tracker(bild(10, 90), { x: 0, y: 0.5 }, { b: 2, h: 2 });
  expect(tracker.folgen(bild(10, 90)).orte[0]!.y).toBeCloseTo(0.5);
});
