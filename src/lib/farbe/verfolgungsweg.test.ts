/*
 * Lets the tracking code follow a line of writing on a made-up scrolling screen, then checks the
 * functions that work on finished paths. The first test goes the whole way: drawn pictures feed
 * the search, its finds become a path, and the window of that path is compared with where the
 * writing really was. Since pictures and true places come from the same scroll function, no
 * recorded film is needed. The other tests write their paths by hand, with uncertain points where
 * a subject is lost.
 */
import { expect, test } from 'vitest';
import { fensterform, fensterVoll } from './fenster.ts';
import { pfadFeld, pfadPunktSetzen } from './pfad.ts';
import type { Graubild } from './tracker.ts';
import {
  istVerloren,
  motivFolgen,
  unsichereStellen,
  verfolgungsweg,
  wegFortsetzen,
  wegOhneMotiv,
} from './verfolgungsweg.ts';

const B = 320;
const H = 180;
/**
 * Lines repeat every 20 pixels, of which the upper 10 hold writing.
 */
const ZEILE = 20;
const SCHRIFT = 10;
/** The password's line on the page. Every eighth line begins like it. */
const PASSWORT = 12;

/** A line of writing; similar ones only end differently. */
const tinte = (zeile: number, x: number, y: number) =>
  Math.sin(((x >> 1) + 1) * ((y >> 1) + 3) * (x < 60 ? 7 + (zeile % 8) : 31 + zeile) * 12.9898) > 0.4;

/** A screen that shows the page from a line of pixels on. */
function schirm(rollt: number): Graubild {
  const werte = Float32Array.from({ length: B * H }, (_, i) => {
    const [x, y] = [i % B, Math.floor(i / B) + rollt];
    const geschrieben = x > 40 && x < 140 && y % ZEILE < SCHRIFT;
    // The pattern depends on the line and the place within it, not on the screen, so it moves
    // unchanged with the page.
    return geschrieben && tinte(Math.floor(y / ZEILE), x - 40, y % ZEILE) ? 40 : 250;
  });
  return { breite: B, hoehe: H, werte };
}

/** How far the page is scrolled at a time: a jump to where similar lines were, a smooth way, far away, and back. */
function rollt(t: number): number {
  // The jump at 0.53 falls between the looks at 0.5 and 0.6, so it has to be narrowed down by
  // further looks.
  if (t < 0.53) return 160;
  if (t < 1) return 100;
  if (t < 1.3) return Math.round(100 + 300 * (t - 1));
  if (t < 2.02) return 190;
  if (t < 2.67) return 600;
  return 230;
}

test('a line of writing stays covered in every frame while its page scrolls, and it is said where it was lost', async () => {
  const mitte = (t: number) => (PASSWORT * ZEILE + SCHRIFT / 2 - rollt(t)) / H;
  const fenster = {
    an: true,
    form: 'rechteck',
    x: 90 / B,
    y: mitte(0),
    b: 110 / B,
    h: 16 / H,
    weich: 0.1,
  } as const;
  const zeiten = Array.from({ length: 35 }, (_, i) => (i + 1) / 10);
  const spur = await motivFolgen(async (t) => schirm(rollt(t)), { t: 0, ...fenster }, fenster, zeiten);
  const verlauf = verfolgungsweg(spur);
  // Checks 30 frames a second against 10 looks, so places between the looks count too. Around its
  // middle, 90% of the writing's height has to be covered.
  const bloss = Array.from({ length: 105 }, (_, i) => i / 30).filter((t) => {
    const { y, e, innen } = fensterform(fensterVoll({ ...fenster, verlauf }), t);
    const zuSehen = mitte(t) > 0 && mitte(t) < 1;
    return zuSehen && Math.abs(mitte(t) - y) > e * innen - (0.9 * SCHRIFT) / 2 / H;
  });
  expect(bloss).toEqual([]);
  expect(unsichereStellen(verlauf)).toHaveLength(1);
  // Last found at 2.0, the gap is widened by 0.045 to 1.955; 0.15 later makes 2.105.
  expect(unsichereStellen(verlauf)[0]).toBeCloseTo(2.1);
  // Nothing is covered for longer than it takes.
  expect(verlauf.filter(({ b, h }) => b || h).some(({ t }) => t > 0.7 && t < 0.95)).toBe(false);
});

test('who says that a lost subject is out of the picture gets that back, but for the moments in which it went and came', () => {
  const verloren = { x: 0.5, y: 0.5, b: 0.2, h: 0.8, unsicher: true as const };
  const pfad = [
    { t: 1, x: 0.2, y: 0.2 },
    { t: 2, ...verloren },
    { t: 6, ...verloren },
    { t: 6.001, x: 0.3, y: 0.3 },
  ];
  const neu = wegOhneMotiv(pfad, 3);
  // The window stays large until 2.15 and again from 5.85 on, 0.15 seconds inside the lost time
  // from 2 to 6.
  const hoehen = [2.1, 2.2, 4, 5.8, 5.9, 6].map((t) => pfadFeld(neu, t).h);
  expect(hoehen).toEqual([0.8, 0, 0, 0, 0.8, 0.8]);
  expect(pfadFeld(neu, 4)).toMatchObject({ x: 0.2, y: 0.2 });
  expect(unsichereStellen(neu)).toEqual([]);
  // Without a find after the gap there is no return to cover, so the window stays empty to the
  // end.
  expect(pfadFeld(wegOhneMotiv(pfad.slice(0, 3), 3), 9).h).toBe(0);
  expect(istVerloren(pfad, 3)).toBe(true);
  expect(wegOhneMotiv(pfad, 7)).toEqual(pfad);
});

test('who puts a lost window right goes on from there, and all stays covered until then', () => {
  const bisher = [
    { t: 0, x: 0.5, y: 0.5 },
    { t: 2, x: 0.5, y: 0.5, b: 0.2, h: 0.8, unsicher: true as const },
    { t: 9, x: 0.5, y: 0.5, b: 0.2, h: 0.8, unsicher: true as const },
  ];
  const neu = [
    { t: 3, x: 0.1, y: 0.9 },
    { t: 4, x: 0.1, y: 0.8 },
  ];
  // The uncertain point at 9 goes, and a copy of the one at 2 holds the large window until just
  // before 3.
  expect(wegFortsetzen(bisher, neu)).toEqual([bisher[0], bisher[1], { ...bisher[1], t: 2.999 }, ...neu]);
});

test('who drags a lost window in the middle of a gap uncovers nothing beside that moment', () => {
  const verloren = { x: 0.5, y: 0.5, b: 0.8, h: 0.2, unsicher: true as const };
  const pfad = [
    { t: 0, x: 0.5, y: 0.5 },
    { t: 1, ...verloren },
    { t: 3, ...verloren },
  ];
  // The second drag at the same moment takes the place of the first.
  const neu = pfadPunktSetzen(pfadPunktSetzen(pfad, 2, 0.1, 0.5), 2, 0.12, 0.5);
  for (const t of [1.5, 1.9, 2.1, 2.9]) expect(pfadFeld(neu, t)).toMatchObject({ x: 0.5, b: 0.8 });
  expect(pfadFeld(neu, 2)).toMatchObject({ x: 0.12, b: 0 });
});

test('a piece of a clip warns only of what it shows', () => {
  const verloren = { x: 0.5, y: 0.5, unsicher: true as const };
  const pfad = [
    { t: -3, ...verloren },
    { t: -1, ...verloren },
    { t: -0.999, x: 0, y: 0 },
    { t: 6, ...verloren },
  ];
  // The first loss is over at -0.999, before the piece begins, and the next comes at 6, after its
  // end at 5.
  expect(unsichereStellen(pfad, 5)).toEqual([]);
  expect(unsichereStellen(pfad, 8)).toEqual([6.15]);
});
