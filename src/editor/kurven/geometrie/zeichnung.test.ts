/*
 * Checks the geometry of the drawing without a canvas. The first test reads the numbers back out
 * of the path and compares the drawn curve with the interpolated values. The second covers the
 * spreading of labels, including both edges and unsorted input.
 */
import { expect, test } from 'vitest';
import { wertAus } from '../../../lib/keyframes/liste.ts';
import { VORLAGEN, vorlageAufAbschnitt } from '../../../lib/keyframes/tabelle.ts';
import type { Keyframe } from '../../../lib/projekt/typen.ts';
import { auseinanderruecken, kurvenPfad } from './zeichnung.ts';

const punkt = (t: number, v: number): Keyframe => ({ t, v });

test('the drawn curve passes through the values that the clip has', () => {
  for (const { id } of VORLAGEN) {
    const liste = vorlageAufAbschnitt([punkt(0, 10), punkt(2, 30)], 0, id);
    const pfad = kurvenPfad(
      liste,
      (t) => t,
      (v) => v,
    );
    const zahlen = pfad.match(/-?\d+(\.\d+)?(e-\d+)?/g)!.map(Number);
    // Each bezier adds six numbers and starts at the end point of the one before, hence windows of
    // eight in steps of six.
    for (let i = 0; i + 8 <= zahlen.length; i += 6) {
      const [x0 = 0, y0 = 0, x1 = 0, y1 = 0, x2 = 0, y2 = 0, x3 = 0, y3 = 0] = zahlen.slice(i);
      const bei = (s: number, a: number, b: number, c: number, d: number) =>
        (1 - s) ** 3 * a + 3 * (1 - s) ** 2 * s * b + 3 * (1 - s) * s ** 2 * c + s ** 3 * d;
      for (const s of [0.2, 0.5, 0.9])
        expect(bei(s, y0, y1, y2, y3)).toBeCloseTo(wertAus(liste, bei(s, x0, x1, x2, x3)), 4);
    }
  }
});

test.each([
  { lagen: [50, 50, 50], gerueckt: [38, 50, 62] },
  { lagen: [98, 10, 97], gerueckt: [100, 10, 88] },
  { lagen: [10, 10], gerueckt: [10, 22] },
  { lagen: [20, 60], gerueckt: [20, 60] },
])('labels at $lagen are read at $gerueckt', ({ lagen, gerueckt }) => {
  expect(auseinanderruecken(lagen, 12, 10, 100)).toEqual(gerueckt);
});
