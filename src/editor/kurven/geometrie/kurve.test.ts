/*
 * Checks which curves sichtbareKurven gives and between which values each is drawn. The range
 * cases go through one helper that reduces the first curve to its two rounded limits. The last
 * test also hands in the range of a drag, to see when it is widened, kept or fitted anew.
 */
import { describe, expect, test } from 'vitest';
import { vorlageAufAbschnitt } from '../../../lib/keyframes/tabelle.ts';
import type { Keyframe } from '../../../lib/projekt/typen.ts';
import { sichtbareKurven } from './kurve.ts';

const punkt = (t: number, v: number): Keyframe => ({ t, v });
const spanne = (...argumente: Parameters<typeof sichtbareKurven>) => {
  const [kurve] = sichtbareKurven(...argumente);
  return [kurve?.lo, kurve?.hi].map((wert) => Number(wert?.toFixed(3)));
};

test('curves come in the order of the properties, without those switched off or without keyframes', () => {
  const kf = { opacity: [punkt(0, 1)], posX: [], volume: [punkt(0, 1)], scale: [punkt(0, 1)] };
  const kurven = sichtbareKurven(kf, ['opacity', 'posX', 'scale']);
  expect(kurven.map(({ name }) => name)).toEqual(['Größe', 'Deckkraft']);
});

describe('the range of a curve', () => {
  const liste = [punkt(0, 0), punkt(1, 1)];

  test('leaves some air, also around a single value', () => {
    expect(spanne({ scale: liste }, ['scale'])).toEqual([-0.14, 1.14]);
    // A single value is first spread by 0.5 each way, to 1.5 and 2.5; 14 percent of that height
    // then gives 1.36 and 2.64.
    expect(spanne({ scale: [punkt(0, 2)] }, ['scale'])).toEqual([1.36, 2.64]);
  });

  test('has room for the handles of an overshooting segment', () => {
    const kf = { scale: vorlageAufAbschnitt(liste, 0, 'ueberschwingen') };
    expect(spanne(kf, ['scale'])[1]).toBeGreaterThan(1.56);
  });

  test('only widens during a drag and stays after it, unless the curve no longer fits', () => {
    const spannen = { scale: { lo: -0.14, hi: 1.14 } };
    const nach = (v: number, laeuft: boolean) =>
      spanne({ scale: [punkt(0, 0), punkt(1, v)] }, ['scale'], { spannen, laeuft });
    expect([0.8, 3].map((v) => nach(v, true))).toEqual([
      [-0.14, 1.14],
      [-0.14, 3],
    ]);
    // After the drag 0.8 still fits, 3 lies outside, and 0.2 needs a height of only 0.256, less
    // than half of the old 1.28.
    expect([0.8, 3, 0.2].map((v) => nach(v, false))).toEqual([
      [-0.14, 1.14],
      [-0.42, 3.42],
      [-0.028, 0.228],
    ]);
  });
});
