/*
 * Checks the arithmetic of the timeline view: zooming around a fixed point, the stretch that is
 * drawn, turning pages and scrolling during a drag. The zoom tests chain the functions as a wheel
 * turn needs them: zoomAnker reads the old view, the zoom changes, and scrollFuerAnker derives the
 * new scroll position. The anchor is handed on from turn to turn, which keeps rounding from adding
 * up.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { zufallszahl } from '../../../../tests/zufallszahl.ts';
import { bahnenBreite } from '../../../lib/zeitachse/masse.ts';
import {
  fensterGenuegt,
  radFaktor,
  randSchub,
  scrollFuerAnker,
  seiteZeigen,
  sichtfenster,
  type Zoomanker,
  zoomAnker,
  zoomBegrenzen,
  zoomFuerSpanne,
} from './sicht.ts';

describe('zooming', () => {
  test('any number of wheel turns keeps the time under the pointer within a pixel', () => {
    const drehung = zufallszahl(-120, 120);
    fc.assert(
      fc.property(
        zufallszahl(6, 400),
        fc.integer({ min: 20_000, max: 200_000 }),
        fc.integer({ min: 0, max: 1400 }),
        fc.array(drehung, { maxLength: 60 }),
        (anfang, anfangsScroll, zeigerX, drehungen) => {
          const breite = 1400;
          let zoom = anfang;
          let scrollLeft = anfangsScroll;
          let anker: Zoomanker | null = null;
          const gemeint = (scrollLeft + zeigerX) / zoom;
          for (const deltaY of drehungen) {
            // The anchor must be taken before the zoom changes. Rounding moves the view by half a
            // pixel at most, below the 1 px limit at which zoomAnker would drop the previous
            // anchor.
            anker = zoomAnker({ zoom, scrollLeft, breite }, 0, zeigerX, anker);
            zoom = zoomBegrenzen(zoom * radFaktor(deltaY), 3600);
            // A long film, so that the scroll position reaches neither end.
            const gesucht = scrollFuerAnker(anker, zoom, Number.POSITIVE_INFINITY);
            // At the very start the scroll position is clamped, so the time can no longer stay
            // under the pointer and the run ends unjudged.
            if (gesucht === 0) return;
            scrollLeft = Math.round(gesucht);
          }
          expect(Math.abs(gemeint * zoom - scrollLeft - zeigerX)).toBeLessThan(1);
        },
      ),
    );
  });

  test.each([
    ['the pointer', 300, 300],
    ['the playhead when the pointer lies beside the lanes', -5, 200],
    ['the playhead for the buttons', undefined, 200],
  ])('holds %s', (_, zeigerX, xImFenster) => {
    // The playhead at 10 s lies at 10 * 50 - 300 = 200 px in the window.
    const anker = zoomAnker({ zoom: 50, scrollLeft: 300, breite: 1000 }, 10, zeigerX);
    expect(anker).toEqual({ xImFenster, zeit: (300 + xImFenster) / 50 });
  });

  test('holds the middle when the playhead is out of sight', () => {
    expect(zoomAnker({ zoom: 50, scrollLeft: 900, breite: 1000 }, 10).xImFenster).toBe(500);
  });

  test('a notch of the wheel is a fixed step, two fingers zoom little by little', () => {
    // Both exceed 20 and are clamped to one full step; a delta of -2 is a tenth of it, 1.15 **
    // 0.1.
    expect([radFaktor(-100), radFaktor(120)]).toEqual([1.15, 1 / 1.15]);
    expect(radFaktor(-2)).toBeCloseTo(1.014, 3);
  });
});

test('fitting an empty timeline shows half a second as large as it gets, from the very start', () => {
  // The range alone would ask for (1000 - 40) / 0.5 = 1920 px per second, which is cut to the
  // largest zoom.
  const { zoom, anker } = zoomFuerSpanne(0, 0.5, 1000);
  expect(zoom).toBe(400);
  expect(scrollFuerAnker(anker, zoom, bahnenBreite(0, zoom) - 1000)).toBe(0);
});

test('the lanes are drawn anew only after half a margin', () => {
  const blick = (scrollLeft: number) => ({ zoom: 20, scrollLeft, breite: 1000 });
  const gezeichnet = sichtfenster(blick(5000));
  // The margin equals the width of 1000 px, so half of it is 500 px or 25 s; a shift of exactly
  // that much no longer serves.
  expect(fensterGenuegt(gezeichnet, sichtfenster(blick(5499)), blick(5499))).toBe(true);
  expect(fensterGenuegt(gezeichnet, sichtfenster(blick(5500)), blick(5500))).toBe(false);
  expect(fensterGenuegt({ von: 0, bis: Number.POSITIVE_INFINITY }, sichtfenster(blick(0)), blick(0))).toBe(
    false,
  );
});

test.each([
  ['stays while the playhead can be seen', 11, 29, true, null],
  ['turns the page when a film plays out of it', 30, 32, false, 1500],
  ['leaves alone who looks elsewhere while a film plays', 40, 42, false, null],
  ['goes along with every jump', 60, 40, true, 1100],
  ['goes back to the very start', 15, 0, true, 0],
])('the view %s', (_, von, nach, sprung, erwartet) => {
  // The view shows 500 to 1500 px. Going forward leaves a tenth behind the playhead, 32 * 50 - 100
  // = 1500; going back leaves nine tenths, 40 * 50 - 900 = 1100.
  const ab10bis30 = { zoom: 50, scrollLeft: 500, breite: 1000 };
  expect(seiteZeigen(ab10bis30, von, nach, sprung)).toBe(erwartet);
});

test('a drag scrolls at the edges, the faster the further out, but a click never does', () => {
  // At 990 the pointer is 10 px inside the edge zone, and half of that is 5; far outside, the push
  // is capped at 24.
  expect([randSchub(500, 100, 1000), randSchub(990, 100, 1000), randSchub(-500, 100, 1000)]).toEqual([
    0, 5, -24,
  ]);
  expect(randSchub(998, 996, 1000)).toBe(0);
});
