/*
 * Weighs single colours by multiplying soft ranges of hue, saturation and brightness, so that a
 * miss in one of them rules a colour out.
 */
import { type Farbe, luma, nachHsv, stufe, tonabstand } from './farbe.ts';
import type { Farbauswahl } from './gradewerte.ts';

/**
 * Scratch space that each call overwrites, which saves an array per colour.
 */
const hsv: Farbe = [0, 0, 0];

const zwischen = (von: number, bis: number, weich: number, wert: number) =>
  stufe(von - weich, von, wert) * (1 - stufe(bis, bis + weich, wert));

/** How much a colour belongs to the selection, from 0 to 1. */
export function qualifierMaske(auswahl: Farbauswahl, r: number, g: number, b: number): number {
  hsv[0] = r;
  hsv[1] = g;
  hsv[2] = b;
  // Has to come before nachHsv, which replaces the RGB values in place.
  const helligkeit = luma(hsv);
  nachHsv(hsv);
  // The floor keeps a narrow ramp even at 0; a softness of 0.4 gives 0.1.
  const weich = Math.max(0.005, 0.25 * auswahl.weich);
  const halb = auswahl.breite / 2;
  const trifft =
    (1 - stufe(halb, halb + weich, tonabstand(hsv[0], auswahl.farbton))) *
    (auswahl.satMin <= 0.001 ? 1 : zwischen(auswahl.satMin, auswahl.satMax, weich, hsv[1])) *
    zwischen(auswahl.lumMin, auswahl.lumMax, weich, helligkeit);
  return auswahl.invert ? 1 - trifft : trifft;
}
