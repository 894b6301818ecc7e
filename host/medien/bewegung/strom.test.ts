/*
 * Compares the piecewise cutter with a plain loop over the whole stream, for random bytes and
 * cuts.
 */
import fc from 'fast-check';
import { expect, it } from 'vitest';
import { differenzen } from './strom.ts';

it('gives the same pictures however the stream is cut into pieces', () => {
  const strom = fc.uint8Array({ minLength: 0, maxLength: 60 });
  fc.assert(
    fc.property(strom, fc.array(fc.integer({ min: 0, max: 60 })), (daten, schnitte) => {
      const { nimm, bilder } = differenzen(6);
      // Repeated cuts give empty pieces, and subarray clamps cuts past the end, so no byte comes
      // twice.
      const stellen = [0, ...schnitte.sort((a, b) => a - b), daten.length];
      stellen.slice(1).forEach((bis, i) => {
        nimm(daten.subarray(stellen[i], bis));
      });
      const erwartet: number[][] = [];
      // 20 bytes hold three whole pictures, thus two differences; the rest is dropped.
      for (let ab = 6; ab + 6 <= daten.length; ab += 6) {
        erwartet.push([...daten.subarray(ab, ab + 6)].map((grau, i) => Math.abs(grau - daten[ab - 6 + i]!)));
      }
      expect(bilder.map((bild) => [...bild])).toEqual(erwartet);
    }),
  );
});
