/*
 * Draws an entry of ALLE_DREHTAGE and a list of steps, has `spielen` play them and expects null,
 * as it returns the first fault as text. The same ZUFALL and SAAT draw the same films again.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { zufallszahl } from '../zufallszahl.ts';
import { ALLE_DREHTAGE } from './drehtag.ts';
import { spielen } from './spiel.ts';
import { TATEN } from './taten.ts';

/** `ZUFALL=5000 SAAT=7 npx vitest run tests/zufall` plays so many films, and others than those of each day. */
const { ZUFALL = '120', SAAT = '1' } = process.env;

const wurf = fc.record({
  tat: fc.constantFrom(...Object.keys(TATEN)),
  n: fc.nat(60),
  m: fc.nat(60),
  x: zufallszahl(0.04, 0.96),
});

/**
 * Without `size: 'max'` fast-check would keep to lists far shorter than 25.
 */
const wuerfe = fc.array(wurf, { minLength: 1, maxLength: 25, size: 'max' });

test('whatever is done to a talk: it stays in step, nothing overlaps, undo and a file give it back', async () => {
  await fc.assert(
    fc.asyncProperty(fc.constantFrom(...ALLE_DREHTAGE), wuerfe, async (tag, wuerfe) => {
      expect(await spielen(tag, wuerfe)).toBeNull();
    }),
    { numRuns: Number(ZUFALL), seed: Number(SAAT) },
  );
}, 0);
