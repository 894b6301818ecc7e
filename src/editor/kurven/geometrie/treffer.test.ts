/*
 * Checks what a press on the plot takes: a point, a handle, a segment or nothing. Each test states
 * places as time and value and turns them into pixels with the functions that the hit test itself
 * uses. The expected results therefore do not depend on the margins of the plot.
 */
import { expect, test } from 'vitest';
import { KF, scale } from '../../../../tests/kurvenprobe.ts';
import { type Keyframeort, vonVorn } from './auswahl.ts';
import { type Kurvenflaeche, xBei, yBei } from './flaeche.ts';
import { sichtbareKurven } from './kurve.ts';
import { abschnittBei, kurvenTreffer } from './treffer.ts';

test('a point stays within reach in a segment so short that its handles lie beside it', () => {
  // With 100 seconds on 468 pixels a third of a second is less than two pixels wide, so only the
  // height tells point and handle apart.
  const flaeche: Kurvenflaeche = { breite: 468, hoehe: 190, dauer: 100 };
  const abschnitt = scale(0);
  const kurven = sichtbareKurven(KF, ['scale']);
  const treffer = (t: number, v: number) =>
    kurvenTreffer(flaeche, kurven, abschnitt, xBei(flaeche, t), yBei(flaeche, kurven[0]!, v));
  expect(treffer(1, 1)).toMatchObject({ art: 'punkt', i: 0 });
  expect(treffer(1 + 1 / 3, 1 + 1 / 3)).toMatchObject({ art: 'anfasser', seite: 'raus', i: 0 });
  expect(treffer(50, 1)).toBeNull();
});

test('a press beside the points means the segment whose curve runs nearest', () => {
  const flaeche: Kurvenflaeche = { breite: 468, hoehe: 190, dauer: 4 };
  const kurven = sichtbareKurven(KF, ['scale', 'posX']);
  const bei = (t: number, v: number) =>
    abschnittBei(flaeche, kurven, xBei(flaeche, t), yBei(flaeche, kurven[0]!, v));
  // At 2 s the curve is at 2, too far above the press at 1; at 3.5 s the last segment has already
  // ended.
  expect([bei(1.5, 1.5), bei(2.9, 1.2), bei(2, 1), bei(3.5, 1)]).toEqual([scale(0), scale(1), null, null]);
});

test('of two points at one place the hand takes the one whose curve is worked on', () => {
  const flaeche: Kurvenflaeche = { breite: 468, hoehe: 190, dauer: 4 };
  const kurven = sichtbareKurven({ scale: KF.scale, opacity: KF.scale }, ['scale', 'opacity']);
  // Both points are equally far away and the sort is stable, so the first curve in the list wins.
  const treffer = (abschnitt: Keyframeort | null) =>
    kurvenTreffer(
      flaeche,
      vonVorn(kurven, { abschnitt }),
      abschnitt,
      xBei(flaeche, 3),
      yBei(flaeche, kurven[0]!, 1),
    );
  expect([null, { ...scale(0), feld: 'opacity' } as const].map((eine) => treffer(eine)?.feld)).toEqual([
    'scale',
    'opacity',
  ]);
});
