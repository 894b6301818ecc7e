/*
 * Plays drags of the hand on a clip's outline and checks that the outline ends up where the hand
 * has led it. The same moves run over every way of keeping a value: on the clip, in a style or in
 * keyframes. Each test measures the outline, merges the returned fields into the clip and measures
 * again, so a value written to the wrong place shows as a wrong corner. Limits, guides and mask
 * points follow with numbers of their own.
 */
import { describe, expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip } from '../projekt/typen.ts';
import { imBild, maskenflaeche, rahmenpunkt } from './bildflaeche.ts';
import { fangen } from './einfangen.ts';
import { clipVerschoben, drehpunktVersetzt, gewachsen, weitergedreht, zugfaktor } from './griffzug.ts';
import type { Punkt } from './punkt.ts';
import { bildumriss, ecken, titelumriss, type Umriss } from './umriss.ts';

const RAHMEN = { b: 1920, h: 1080 };
const QUELLE = { b: 1600, h: 900 };
const clip = (felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', trackId: 'v1', start: 0, out: 4, label: '', color: '', ...felder }),
  id: 'c',
});
const TITEL: Partial<Clip> = { type: 'text', text: { content: 'Hallo', x: 0.3, y: 0.6, size: 80 } };
const STICKER: Partial<Clip> = {
  type: 'sticker',
  sticker: {
    art: 'form',
    zeichen: 'stern',
    farbe: '#fff',
    groesse: 0.2,
    x: 0.4,
    y: 0.5,
    drehung: 10,
    deckkraft: 1,
    umriss: false,
    strichstaerke: 0.01,
  },
};
/** A title's text grows with its font, and a sticker with its size. */
const umriss = (einer: Clip, u = 1): Umriss => {
  if (einer.type === 'media') return bildumriss(einer, u, RAHMEN, QUELLE);
  // A title of size 80 goes in with a box of 240 × 120 pixels, a sticker of size 0.2 with one of
  // 216 × 108.
  const mass = einer.text ? (einer.text.size ?? 0) * 3 : einer.sticker!.groesse * RAHMEN.h;
  const drehung = einer.sticker?.drehung ?? 0;
  return titelumriss(einer, u, RAHMEN, { x: -mass / 2, y: -mass / 4, b: mass, h: mass / 2, drehung });
};
const gerundet = (punkte: readonly Punkt[]) =>
  punkte.map(({ x, y }) => [Math.round(x * 10) / 10, Math.round(y * 10) / 10]);

/**
 * At clip time 1, where the moves are made, the value is on its way between both keys, so a new
 * value has to be written for that very time.
 */
const kf = (v: number) => [
  { t: 0, v },
  { t: 4, v: v / 2 },
];

/** Every way in which a clip can keep the values that its handles change. */
const FAELLE: [string, Partial<Clip>][] = [
  ['a picture', {}],
  ['in a cell that it fills', { platz: { x: 0.5, y: 0, b: 0.5, h: 0.5, fuellen: true } }],
  ['cropped, turned and large', { zuschnitt: { x: 0.1, y: 0.2, b: 0.4, h: 0.5 }, scale: 2.5, rotation: 33 }],
  ['with a pivot of its own', { ankerX: 0.3, ankerY: -0.2, scale: 0.7, rotation: -120 }],
  ['moved by keyframes', { kf: { scale: kf(1.4), posX: kf(0.3), posY: kf(0.1), rotation: kf(40) } }],
  ['a title', TITEL],
  ['a title moved by keyframes', { ...TITEL, kf: { scale: kf(1.4), posX: kf(0.2), rotation: kf(40) } }],
  ['a sticker', STICKER],
  ['a sticker turned by keyframes', { ...STICKER, kf: { rotation: kf(40) } }],
];

describe.each(FAELLE)('%s follows the hand', (_, felder) => {
  const alt = clip(felder);
  const vorher = umriss(alt);

  test('when it is moved', () => {
    // The same 48 pixels are 0.025 of the whole frame but 0.05 of a cell half as wide, in whose
    // shares `posX` counts.
    const neu = { ...alt, ...clipVerschoben(alt, 1, vorher, { x: 48, y: -30 }) };
    const soll = ecken(vorher).map(({ x, y }) => ({ x: x + 48, y: y - 30 }));
    expect(gerundet(ecken(umriss(neu)))).toEqual(gerundet(soll));
  });

  test('when a corner is drawn out: it stays under the hand', () => {
    const [, , von] = ecken(vorher);
    // Half as far from the pivot again.
    const weg = { x: (von.x - vorher.drehpunkt.x) / 2, y: (von.y - vorher.drehpunkt.y) / 2 };
    // The corner moves straight away from the pivot by half its distance, so the factor is 1.5.
    // The title's size goes from 80 to 120, a whole number, so rounding can't shift the corner.
    const neu = { ...alt, ...gewachsen(alt, 1, zugfaktor(vorher, von, weg)) };
    expect(gerundet([ecken(umriss(neu))[2]])).toEqual(gerundet([{ x: von.x + weg.x, y: von.y + weg.y }]));
  });

  test('when it is turned: its pivot stays', () => {
    const neu = umriss({ ...alt, ...weitergedreht(alt, 1, 25) });
    expect(neu.drehung).toBeCloseTo(vorher.drehung + 25);
    expect(gerundet([neu.drehpunkt])).toEqual(gerundet([vorher.drehpunkt]));
  });
});

// Only the cases without a `type` are media clips; titles and stickers are left out here.
test.each(FAELLE.filter(([, { type }]) => !type))(
  '%s stays where it is when its pivot moves',
  (_, felder) => {
    const alt = clip(felder);
    const vorher = umriss(alt);
    const ort = { x: vorher.mitte.x + 20, y: vorher.mitte.y - 15 };
    const neu = umriss({ ...alt, ...drehpunktVersetzt(alt, 1, RAHMEN, vorher, ort) });
    // A turned or scaled picture would jump if only its pivot changed, so its position has to make
    // up for it: all four corners stay, and the pivot alone lies at the new place.
    expect(gerundet([...ecken(neu), neu.drehpunkt])).toEqual(gerundet([...ecken(vorher), ort]));
  },
);

test('values stop at their limits, and one that lies beyond stays until it is drawn back', () => {
  const x = (felder: Partial<Clip>, weg: number) => {
    const einer = clip(felder);
    return clipVerschoben(einer, 1, umriss(einer), { x: weg, y: 0 }).posX;
  };
  // From 1.5 a way of 100 pixels would lead to 1.55, but the limit gives way only as far as the
  // present value. Back by 192 pixels, a tenth of the frame, it reaches 1.4.
  expect([x({}, 9999), x({ posX: 1.5 }, 100), x({ posX: 1.5 }, -192)]).toEqual([1, 1.5, 1.4]);
  const titel = clip(TITEL);
  expect(gewachsen(titel, 1, 100).text?.size).toBe(400);
  // Font sizes are whole numbers: 80.24 becomes 80 again.
  expect(gewachsen(titel, 1, 1.003).text?.size).toBe(80);
});

test('a picture turned by hand is never told by more than half a turn, unless keyframes make it turn on', () => {
  const gedreht = (felder: Partial<Clip>) => weitergedreht(clip({ rotation: 170, ...felder }), 0, 30);
  expect(gedreht({})).toEqual({ rotation: -160 });
  // A key keeps 200 instead of -160, or the picture would turn the other way between its keys.
  expect(gedreht({ kf: { rotation: [{ t: 0, v: 170 }] } }).kf?.rotation).toEqual([{ t: 0, v: 200 }]);
});

test('a guide catches what comes close, and never pulls further than the hand has come', () => {
  const bei = (kante: number, ...wege: number[]) => {
    // Each call begins a new drag, whose farthest way is remembered from one step to the next.
    const fang = fangen({ x: [kante], y: [] });
    return wege.map((weg) => Math.round((kante + fang({ x: weg, y: 0 }).weg.x) * 1000) / 1000);
  };
  expect(bei(0.1, 0.139, 0.137)).toEqual([0.25, 0.237]);
  // The guide at 0.25 is 0.01 away. After 0.002 the reach is no more than that, and 0.258 stays
  // free; after 0.006 the edge at 0.254 is near enough and is caught.
  expect(bei(0.26, 0.001, -0.002, -0.006)).toEqual([0.261, 0.258, 0.25]);
  expect(bei(0.5, 0.005, 0.013, 0.1, 0.008)).toEqual([0.5, 0.513, 0.6, 0.5]);
});

test('a mask’s points lie on the picture as it is drawn: cropped, mirrored and turned', () => {
  // The crop leaves 800 × 900 pixels, shown as 960 × 1080 in the middle of the frame, so its left
  // edge lies at 480.
  const zuschnitt = { x: 0.5, y: 0, b: 0.5, h: 1 };
  const flaeche = (felder: Partial<Clip>) => maskenflaeche(clip(felder), 1, RAHMEN, QUELLE);
  // The crop's left edge is the middle of the file.
  expect(gerundet([rahmenpunkt(flaeche({ zuschnitt }), { x: 0.5, y: 0 })])).toEqual([[480, 0]]);
  expect(gerundet([rahmenpunkt(flaeche({ effekte: ['spiegelh'] }), { x: 0, y: 0 })])).toEqual([[1920, 0]]);
  for (const [, felder] of FAELLE) {
    const ort = { x: 0.2, y: 0.7 };
    const zurueck = imBild(flaeche(felder), rahmenpunkt(flaeche(felder), ort));
    expect([zurueck.x, zurueck.y]).toEqual([expect.closeTo(0.2), expect.closeTo(0.7)]);
  }
});
