/*
 * Checks colour cubes from grade to result: built cubes are laid over small pixel arrays, written
 * out as .cube text, and compared by identity where equal colours should share one. Matching runs
 * as a round trip, from statistics to a grade, through a cube and back to statistics. The last
 * test covers what a saved table can't hold.
 */
import { expect, test } from 'vitest';
import type { Filterwerte } from '../projekt/typen.ts';
import { farbAbgleich, statistik } from './abgleich.ts';
import { wuerfelOhne, wuerfelText } from './cubetext.ts';
import { neuerKnoten } from './schritte.ts';
import { baueWuerfel, wuerfelAufBild, wuerfelFuer } from './wuerfel.ts';

test('a cube changes pixels as the grade does, and leaves all alone without one', () => {
  const pixel = Uint8ClampedArray.from({ length: 4 * 256 }, (_, i) => (i * 37) % 256);
  // Even a cube with 2 points to an edge has to return each byte exactly, so reading between its
  // points may not shift a value.
  for (const n of [2, 17, 33]) {
    const bild = pixel.slice();
    wuerfelAufBild(bild, baueWuerfel([], n));
    expect(bild).toEqual(pixel);
  }
  const bild = Uint8ClampedArray.of(255, 0, 51, 7);
  wuerfelAufBild(bild, baueWuerfel({ mischer: [0, 1, 0, 1, 0, 0, 0, 0, 0.5] }));
  // Red and green change places, blue is halved from 51 to 25.5 and rounded to 26, and the alpha
  // of 7 stays.
  expect([...bild]).toEqual([0, 255, 26, 7]);
});

test('the same colours share one cube, whatever their window', () => {
  const fenster = { sat: 0.5, fenster: { an: true }, weich: 1 };
  // The check is for the same object, not an equal one: neither the window, the softening nor the
  // list around a single grade may lead to a second cube.
  expect(wuerfelFuer(fenster)).toBe(wuerfelFuer([{ sat: 0.5 }]));
  expect(wuerfelFuer(fenster, true)).not.toBe(wuerfelFuer(fenster));
});

test('a .cube file has the bytes that other programs expect', () => {
  const zeilen = wuerfelText([]).split('\n');
  // Four lines of header, one for each of the 33 ** 3 colours, and the empty rest after the last
  // line break. Red runs fastest, in steps of 1/32.
  expect(zeilen).toHaveLength(4 + 33 ** 3 + 1);
  expect(zeilen.slice(0, 6)).toEqual([
    'TITLE "Velmo"',
    'LUT_3D_SIZE 33',
    'DOMAIN_MIN 0 0 0',
    'DOMAIN_MAX 1 1 1',
    '0.000000 0.000000 0.000000',
    '0.031250 0.000000 0.000000',
  ]);
  expect(zeilen.slice(-2)).toEqual(['1.000000 1.000000 1.000000', '']);
  // This mixer takes green away and would go below zero, but no minus sign may reach the file.
  expect(wuerfelText({ mono: true, mischer: [0, -1, 0, 0, 0, 0, 0, 0, 0] })).not.toContain('-');
});

test('a matched picture has the mean and the contrast of the other one', () => {
  const bild = (mitte: number, hub: number) =>
    Uint8ClampedArray.from({ length: 400 }, (_, i) =>
      i % 4 === 3 ? 255 : mitte + 10 * (i % 4) + (i % 8 < 4 ? hub : -hub),
    );
  const ziel = statistik(bild(150, 40));
  const angeglichen = bild(90, 25);
  const werte = farbAbgleich(statistik(angeglichen), ziel);
  wuerfelAufBild(angeglichen, baueWuerfel(werte));
  const erreicht = statistik(angeglichen);
  for (const k of [0, 1, 2]) {
    expect(erreicht.mittel[k]).toBeCloseTo(ziel.mittel[k]!, 2);
    expect(erreicht.streuung[k]).toBeCloseTo(ziel.streuung[k]!, 2);
  }
  // Ten black, transparent pixels have no spread at all, yet 0.001 is reported instead of zero.
  expect(statistik(new Uint8ClampedArray(40))).toEqual({
    mittel: [0, 0, 0],
    streuung: [0.001, 0.001, 0.001],
  });
});

test.each<[string, Filterwerte, string[]]>([
  ['colours', { grade: { sat: 0.5 } }, []],
  ['a window', { grade: { sat: 0.5, fenster: { an: true } } }, ['Fenster']],
  [
    'all that a table has no place for',
    {
      grade: { sat: 0.5 },
      gradeKnoten: [neuerKnoten({ werte: { weich: 0.5, fenster: { an: true } } })],
      farbe: { waerme: 20 },
    },
    ['Grundkorrektur', 'Fenster', 'Schärfe und Unschärfe'],
  ],
])('whoever saves a filter as a colour table hears what that lacks: %s', (_, filter, ohne) => {
  // The order in which the missing parts are named counts as well.
  expect(wuerfelOhne(filter)).toEqual(ohne);
});
