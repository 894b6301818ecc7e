/*
 * Checks listenfenster with random list lengths, cells per row and views, among them empty lists
 * and views beyond the end.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { listenfenster } from './listenfenster.ts';

test('a long list draws what is in sight, and is as long as with all its cells', () => {
  const reihe = fc.nat(900);
  fc.assert(
    fc.property(fc.nat(3000), fc.integer({ min: 1, max: 9 }), reihe, reihe, (anzahl, jeReihe, von, mehr) => {
      // The view holds 1 to 20 rows and is never empty, since bis lies at least one above von.
      const blick = { hoehe: 120, jeReihe, von, bis: von + 1 + (mehr % 20) };
      const fenster = listenfenster(anzahl, blick);
      const gezeichnet = Math.ceil((fenster.bis - fenster.von) / jeReihe);
      // Room before, drawn rows and room behind must add up to the full height, or the scrollbar
      // would jump.
      expect(fenster.davor + fenster.danach + gezeichnet * 120).toBe(Math.ceil(anzahl / jeReihe) * 120);
      expect(gezeichnet).toBeLessThanOrEqual(3 * (blick.bis - blick.von));
      // Also when the list is shorter by now than it was when somebody looked.
      const letzte = Math.min(anzahl, blick.bis * jeReihe);
      // A view wholly past the end is compared with the list's last cell instead.
      expect(fenster.von).toBeLessThanOrEqual(Math.min(von * jeReihe, letzte));
      expect(fenster.bis).toBeGreaterThanOrEqual(letzte);
    }),
  );
});
