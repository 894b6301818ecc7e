/*
 * Checks on made-up motion that spots are found, that zones are set on them and that a zone's path
 * is calm. The first two tests paint a small motion map and run it through `heissePunkte`; the
 * last one feeds `spurZuZone` a path of samples directly.
 */
import { expect, test } from 'vitest';
import { standardZonen } from './layouts.ts';
import { heissePunkte, spurZuZone, suchfeld, zonenAufPunkte } from './rahmung.ts';

/** A motion map on which some cells move. */
const karte = (...punkte: [spalte: number, zeile: number, wert: number][]) => {
  // Cells lie row by row. Each point fills two by two cells from its upper left one, so its middle
  // is one cell further right and down.
  const werte = new Array(64 * 36).fill(0);
  for (const [x, y, wert] of punkte)
    for (const [dx, dy] of [
      [0, 0],
      [1, 0],
      [0, 1],
      [1, 1],
    ] as const)
      werte[(y + dy) * 64 + x + dx] = wert;
  return { karte: werte, gb: 64, gh: 36 };
};

test('two people are found, and each gets a window from left to right', () => {
  const punkte = heissePunkte(karte([48, 10, 5], [15, 12, 3]), 2);
  // Strongest first, so the right one leads: cells 48 and 49 have their middle at 49, cells 15 and
  // 16 at 16.
  expect(punkte.map(({ x }) => Math.round(x * 64))).toEqual([49, 16]);
  // 9/8 is the shape of half an upright frame, 1080 by 960. The zones come back sorted by place,
  // no longer by strength.
  const [links, rechts] = zonenAufPunkte(punkte, standardZonen(2), [9 / 8, 9 / 8], [1920, 1080], false);
  expect(links!.x).toBeLessThan(0.4);
  expect(rechts!.x).toBeGreaterThan(0.6);
  expect((links!.b * 1920) / (links!.h * 1080)).toBeCloseTo(9 / 8);
  // Without motion there are no spots, even though two were asked for.
  expect(heissePunkte(karte(), 2)).toEqual([]);
});

test('a window looks at the middle of a head, though its edge changes most', () => {
  const rand = (mitte: number) =>
    Array.from({ length: 24 }, (_, i): [number, number, number] => {
      // Rows count downwards, so a negative sine is the top of the ring: the value is 4.5 there
      // and 1.5 at the bottom.
      const winkel = (i / 24) * 2 * Math.PI;
      // Dark hair stands out more against the wall than a chin.
      const wert = 3 + Math.cos(winkel) - 1.5 * Math.sin(winkel);
      return [Math.round(mitte + 4 * Math.cos(winkel)), Math.round(16 + 5 * Math.sin(winkel)), wert];
    });
  const punkte = heissePunkte(karte(...rand(18), ...rand(44)), 2).sort((a, b) => a.x - b.x);
  for (const [i, mitte] of [18, 44].entries()) {
    // The 1 makes up for the painted blocks, whose middle lies one cell beyond the ring's. For
    // rows that turns 16 into 17.
    expect(Math.abs(punkte[i]!.x * 64 - mitte - 1)).toBeLessThan(2);
    expect(Math.abs(punkte[i]!.y * 36 - 17)).toBeLessThan(1.5);
  }
});

test('a window follows calmly, and stands where nobody moves away', () => {
  const [zone] = standardZonen(1);
  const feld = suchfeld(zone!);
  expect(feld.x + feld.b).toBeLessThanOrEqual(1);
  // 80 samples at 0.25 seconds make the 20 seconds. Every seventh has no strength and must not
  // pull on the path.
  const spur = (x: (i: number) => number) => ({
    x: Array.from({ length: 80 }, (_, i) => x(i)),
    y: new Array(80).fill(0.5),
    kraft: Array.from({ length: 80 }, (_, i) => (i % 7 ? 1 : 0)),
  });
  // The middle drifts by about 0.2 in all while every other sample jumps by 0.05. The narrower
  // zone leaves the crop room to follow.
  const wandert = spurZuZone(
    spur((i) => 0.4 + i / 400 + (i % 2) * 0.05),
    0.25,
    { ...zone!, b: 0.3 },
    20,
  )!;
  expect(wandert[0]!.t).toBe(0);
  expect(wandert.at(-1)!.t).toBe(20);
  const schritte = wandert.slice(1).map(({ x }, i) => x - wandert[i]!.x);
  // Steps well below the jump of 0.05 show that the jitter was smoothed away, while the drift
  // below remains.
  expect(Math.max(...schritte.map(Math.abs))).toBeLessThan(0.02);
  expect(wandert.at(-1)!.x - wandert[0]!.x).toBeGreaterThan(0.1);
  expect(
    spurZuZone(
      spur((i) => 0.5 + (i % 2) * 0.01),
      0.25,
      zone!,
      20,
    ),
  ).toBeNull();
});
