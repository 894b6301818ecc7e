/*
 * Pins down with worked numbers where a clip's picture lies in the frame, how opaque it is, and
 * when it counts as gone from its cell. The helpers `clip` and `kasten` build a media clip from a
 * few fields and pass it to `bildlage`, so a table row names just what differs from a plain clip.
 * Crop tracks, fades and the way back into a cell are then checked on their own.
 */
import { describe, expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import { bildlage, deckkraftBei } from './lage.ts';
import { lageText, zurueckInsBild } from './leerezelle.ts';
import { bedeckterAnteil, istLeer } from './zelle.ts';
import { zuschnittBei } from './zuschnitt.ts';

const RAHMEN = { b: 1920, h: 1080 };
/**
 * Same proportions as the frame, so an uncropped picture fills it exactly, at a factor of 1.2.
 */
const QUELLE = { b: 1600, h: 900 };
const clip = (felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', trackId: 'v1', start: 0, out: 4, label: '', color: '', ...felder }),
  id: 'c',
});
const kasten = (felder: Partial<Clip>, u = 0, quelle = QUELLE) => {
  const { x, y, b, h } = bildlage(clip(felder), u, RAHMEN, quelle).kasten;
  return [x, y, b, h].map((wert) => Math.round(wert * 1000) / 1000);
};
const links: Rechteck = { x: 0, y: 0, b: 0.5, h: 1 };

describe('a picture lies in the frame', () => {
  // In the left half, 960 wide, the picture fits at 0.6 and is 540 high, which leaves 270 above
  // it; to cover the cell it keeps 1.2 and juts out 480 on both sides. With `ankerX` 0.5 the pivot
  // is the right edge: doubling the size keeps that edge at 1920 and puts the left one at -1920.
  // The half turn about the left edge carries the middle from 960 to -960.
  test.each<[string, Partial<Clip>, number[]]>([
    ['whole and in the middle', {}, [0, 0, 1920, 1080]],
    ['moved by sizes of the frame', { posX: 0.5, posY: -0.25 }, [960, -270, 1920, 1080]],
    ['whole in its cell', { platz: links }, [0, 270, 960, 540]],
    ['covering its cell', { platz: { ...links, fuellen: true } }, [-480, 0, 1920, 1080]],
    ['moved by sizes of its cell', { platz: links, posX: 0.5 }, [480, 270, 960, 540]],
    ['with the crop as its picture', { zuschnitt: { x: 0.5, y: 0, b: 0.5, h: 1 } }, [480, 0, 960, 1080]],
    ['grown about its pivot', { scale: 2, ankerX: 0.5 }, [-1920, -540, 3840, 2160]],
    ['turned about its pivot', { rotation: 180, ankerX: -0.5 }, [-1920, 0, 1920, 1080]],
    ['with keyframes before plain values', { scale: 3, kf: { scale: [{ t: 0, v: 1 }] } }, [0, 0, 1920, 1080]],
    ['not at all at keyed size 0', { kf: { scale: [{ t: 0, v: 0 }] } }, [960, 540, 0, 0]],
  ])('%s', (_, felder, erwartet) => {
    expect(kasten(felder)).toEqual(erwartet);
  });

  test('in the same place at any size of the source and of the frame', () => {
    const felder = { scale: 1.3, posX: 0.1, rotation: 20, ankerX: 0.2, ankerY: -0.1, platz: links };
    const gross = bildlage(clip(felder), 0, { b: 3840, h: 2160 }, { b: 3200, h: 1800 }).kasten;
    // Frame and source are twice as large here, so 500 instead of 1000 halves the pixels before
    // they are compared.
    expect([gross.x, gross.y, gross.b, gross.h].map((wert) => Math.round(wert * 500) / 1000)).toEqual(
      kasten(felder),
    );
  });
});

test('a crop track moves the crop and keeps its size; one point, or a crop by hand, leave it', () => {
  const zuschnitt = { x: 0, y: 0, b: 0.3, h: 0.5 };
  const spur = [
    { t: 0, x: 0.2, y: 0.1 },
    { t: 2, x: 0.6, y: 0.3 },
  ];
  const x = (t: number) => Math.round(zuschnittBei(spur, zuschnitt, t).x * 1000) / 1000;
  // Times outside the track hold its first or last point; halfway, x is the mean of 0.2 and 0.6.
  expect([-1, 0, 1, 2, 3].map(x)).toEqual([0.2, 0.2, 0.4, 0.6, 0.6]);
  expect(zuschnittBei(spur, zuschnitt, 1)).toMatchObject({ b: 0.3, h: 0.5 });
  expect(zuschnittBei(spur, zuschnitt, 1, true)).toEqual(zuschnitt);
  expect(zuschnittBei(spur.slice(0, 1), zuschnitt, 1)).toEqual(zuschnitt);
});

test('a crop never reaches beyond its source', () => {
  const { ausschnitt } = bildlage(clip({ zuschnitt: { x: 0.9, y: -1, b: 0.5, h: 0 } }), 0, RAHMEN, QUELLE);
  // A crop that sticks out is pushed back with its width kept, from 0.9 to 0.5, and one without
  // height still gets two of the source's 900 pixels.
  expect(ausschnitt).toEqual({ x: 0.5, y: 0, b: 0.5, h: 2 / 900 });
});

test('picture fades lower the opacity and last at most as long as the clip', () => {
  const bei = (felder: Partial<Clip>, ...zeiten: number[]) =>
    zeiten.map((u) => Math.round(deckkraftBei(clip(felder), u) * 1000) / 1000);
  expect(bei({ opacity: 0.8, bildEin: 0.5 }, 0, 0.25, 1)).toEqual([0, 0.4, 0.8]);
  expect(bei({ bildAus: 1 }, 3, 3.5, 4)).toEqual([1, 0.5, 0]);
  // The fade of 60 seconds is cut to the clip's 4, so a quarter of it is over at second 1.
  expect(bei({ bildEin: 60 }, 1, 4)).toEqual([0.25, 1]);
  expect(bei({ opacity: 0.3, kf: { opacity: [{ t: 0, v: 0.9 }] } }, 0)).toEqual([0.9]);
});

test('a picture counts as gone when it covers next to nothing of its cell', () => {
  const lage = { projektB: 1000, projektH: 1000, quelleB: 1000, quelleH: 1000 };
  expect(bedeckterAnteil({ ...lage, posX: 0.25 })).toBe(0.75);
  // At 0.99 a hundredth of the cell is still covered, which is enough; at 0.996 the remaining
  // 0.004 is not.
  expect([0.99, 0.996, 2].map((posX) => istLeer({ ...lage, posX }))).toEqual([false, true, true]);
});

describe('a picture beside its cell', () => {
  const rahmen = { projektB: 1000, projektH: 1000, quelleB: 1000, quelleH: 1000 };

  // At scale 2 and `posX` 0.7 the picture's left edge is 200 pixels inside the cell, so it goes
  // back by 0.2. The small one, 500 wide, must end at the cell's right edge, which puts its middle
  // at 0.25.
  test.each<[string, number, number, number]>([
    ['a large one closes the gap on the left', 2, 0.7, 0.5],
    ['and on the right', 2, -0.7, -0.5],
    ['a small one comes back inside', 0.5, 0.9, 0.25],
    ['one that lies inside stays', 0.5, 0.1, 0.1],
  ])('%s', (_, scale, posX, erwartet) => {
    expect(zurueckInsBild({ ...rahmen, scale, posX }).posX).toBeCloseTo(erwartet);
  });

  test('is described by where it lies', () => {
    // At `posY` -1 the picture's lower edge just touches the cell's upper one, and touching
    // already counts as outside.
    expect(lageText({ ...rahmen, posX: -1.2, posY: -1 })).toBe(
      'Das Bild steht vollständig links und oben neben seiner Fläche (Lage -1200 / -1000 Punkte). Darum ist das Feld schwarz.',
    );
    expect(lageText({ ...rahmen, posX: 1 })).toContain('rechts neben seiner Fläche (Lage +1000 / +0 Punkte)');
  });
});

test('a cut shows its clip although rounding puts the playhead a hair before it', () => {
  // This sum is slightly more than 0.3, so the clip time below comes out just under zero.
  const start = 0.1 + 0.2;
  expect(deckkraftBei(clip({ start }), 0.3 - start)).toBe(1);
});
