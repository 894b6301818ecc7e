/*
 * Runs the program's own drawing modules inside a browser page and reads single pixels back as
 * opacity in percent. The masks are checked against worked-out values; each track matte is also
 * rendered by FFmpeg and held to the same numbers, which ties the monitor to the export. One page
 * and its two module handles are opened before the tests and shared by them all.
 */
import { execFileSync } from 'node:child_process';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { maskeNeu } from '../../src/lib/bild/masken.ts';
import { spurmatteNach } from '../../src/lib/effekte/spurmatten.ts';
import type { ClipMaske } from '../../src/lib/projekt/stile.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Masks and track mattes as a real browser draws them. */
let zeichnung: Zeichenseite;
/**
 * Handles to modules that live in the page. Callbacks given to their evaluate run there too, so
 * they see only the module and the arguments passed along, nothing from this side.
 */
let masken: JSHandle<typeof import('../../src/zeichnen/masken/masken.ts')>;
let spurmatten: JSHandle<typeof import('../../src/zeichnen/masken/spurmatte.ts')>;

beforeAll(async () => {
  zeichnung = await zeichenseite();
  masken = await zeichnung.modul('zeichnen/masken/masken.ts');
  spurmatten = await zeichnung.modul('zeichnen/masken/spurmatte.ts');
});
afterAll(() => zeichnung?.beenden());

/** Opacity that masks leave of a white picture of 200 × 200, from 0 to 100, at points given in percent. */
const bleibt = (liste: ClipMaske[], ...punkte: [x: number, y: number][]) =>
  masken.evaluate(
    ({ maskeAnwenden }, { liste, punkte }) => {
      // Smaller than the 200 × 200 result, so the picture has to be scaled up to fill it.
      const bild = new OffscreenCanvas(50, 50);
      const stift = bild.getContext('2d')!;
      stift.fillStyle = '#fff';
      stift.fillRect(0, 0, 50, 50);
      const ergebnis = maskeAnwenden(bild, liste, 0, 200, 200)!.getContext('2d')!;
      return punkte.map(([x, y]) => {
        // 100 percent would be pixel 200, just outside the canvas, where reading gives transparent
        // black; 199 is the last one inside.
        const alpha = ergebnis.getImageData(Math.min(199, 2 * x), Math.min(199, 2 * y), 1, 1).data[3]!;
        return Math.round(alpha / 2.55);
      });
    },
    { liste, punkte },
  );

/** The ready rectangle, which covers the picture from 25 to 75 %, without its soft edge. */
const rechteck = (felder: Partial<ClipMaske> = {}): ClipMaske => ({ ...maskeNeu('m'), weich: 0, ...felder });
/**
 * Shifting the index yields 0, 0, 1, 1 for y, so the corners run (0,0), (1,0), (1,1), (0,1): the
 * whole picture.
 */
const ganz = rechteck({ formen: [{ t: 0, punkte: [0, 1, 1, 0].map((x, i) => ({ x, y: i >> 1 })) }] });

describe('masks', () => {
  test('the first one adds, whatever its kind', async () => {
    const aus = rechteck({ an: false });
    // The mask that is switched off doesn't count as first. The subtracting one therefore adds:
    // the picture stays in the middle and vanishes outside the rectangle.
    expect(await bleibt([aus, rechteck({ modus: 'abziehen' })], [50, 50], [10, 10])).toEqual([100, 0]);
  });

  test('a subtracting one takes away as much as it is strong, and softly at its edge', async () => {
    const abziehen = rechteck({ modus: 'abziehen', deckkraft: 0.4 });
    // 100 less 40 percent leaves 60 inside the rectangle; outside, nothing is taken away.
    expect(await bleibt([ganz, abziehen], [50, 50], [10, 10])).toEqual([60, 100]);
    const weich = rechteck({ modus: 'abziehen', weich: 0.1 });
    // The second point sits right on the edge at 25 percent, where about half should remain; the
    // other two lie well clear of the soft zone.
    const [innen, kante, aussen] = await bleibt([ganz, weich], [50, 50], [25, 50], [5, 50]);
    expect([innen, aussen]).toEqual([0, 100]);
    expect(kante).toBeGreaterThan(40);
    expect(kante).toBeLessThan(60);
  });

  test('an edge moves out and in; inverted, the hole does', async () => {
    // Five percent outside and five inside the edge at 25, so a shift of the edge past either
    // point shows up in both values being equal.
    const kante: [number, number][] = [
      [20, 50],
      [30, 50],
    ];
    expect(await bleibt([rechteck({ erweitern: 0.1 })], ...kante)).toEqual([100, 100]);
    expect(await bleibt([rechteck({ erweitern: -0.1 })], ...kante)).toEqual([0, 0]);
    // Inverted, the rectangle is the hole: pulling its edge in shrinks the hole and both points
    // stay, pushing it out swallows both.
    expect(await bleibt([rechteck({ erweitern: -0.1, invert: true })], ...kante)).toEqual([100, 100]);
    expect(await bleibt([rechteck({ erweitern: 0.1, invert: true })], ...kante)).toEqual([0, 0]);
  });

  test("a soft edge leaves the picture's own edges alone", async () => {
    // The corner and the bottom edge are far from the hole, so a loss there could only come from
    // softening the border of the picture.
    expect(await bleibt([rechteck({ invert: true, weich: 0.1 })], [0, 0], [50, 100])).toEqual([100, 100]);
  });
});

test.each([
  ['alpha', [0, 50, 100, 100]],
  ['alphaInv', [100, 50, 0, 0]],
  ['luma', [0, 50, 100, 21]],
  ['lumaInv', [100, 50, 0, 79]],
])('a track matte of kind %s', async (art, erwartet) => {
  // Nothing, half-transparent white, white and red above the clip.
  const ergebnis = await spurmatten.evaluate(({ matteAlsAlpha }, art) => {
    const ebene = new OffscreenCanvas(40, 10);
    const stift = ebene.getContext('2d')!;
    // Four strips, each ten pixels wide, sampled at their middles. Red is fully opaque but counts
    // for only 21 percent of brightness, which separates luma from alpha.
    ['transparent', '#ffffff80', '#fff', '#f00'].forEach((farbe, i) => {
      stift.fillStyle = farbe;
      stift.fillRect(10 * i, 0, 10, 10);
    });
    const schablone = matteAlsAlpha(ebene, art, 40, 10)!.getContext('2d')!;
    return [5, 15, 25, 35].map((x) => Math.round(schablone.getImageData(x, 5, 1, 1).data[3]! / 2.55));
  }, art);
  expect(ergebnis).toEqual(erwartet);

  // The same layer in FFmpeg.
  const [gruen, deckung] = ['if(lt(X,30),255,0)', 'if(lt(X,10),0,if(lt(X,20),128,255))'];
  const ebene = `color=black:s=40x10,format=gbrap,geq=r=255:g='${gruen}':b='${gruen}':a='${deckung}'`;
  const film = execFileSync('ffmpeg', [
    ...[
      '-v',
      'error',
      '-f',
      'lavfi',
      '-i',
      `${ebene},premultiply=inplace=1,${spurmatteNach(art)!.ffmpeg},format=gray`,
    ],
    ...['-frames:v', '1', '-f', 'rawvideo', '-'],
  ]);
  // Gray output has one byte per pixel, so index x is simply pixel x of the top row.
  expect([5, 15, 25, 35].map((x) => Math.round(film[x]! / 2.55))).toEqual(erwartet);
});
