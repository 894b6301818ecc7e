/*
 * Bundles title layout into one object whose measuring functions take the canvas to measure with
 * on each call. Wrapping and finding the widest line use the font that canvas has at the time, so
 * the caller sets it first. The full layout sets it itself through `schrift`.
 */
import * as lesbarkeit from '../../lib/text/lesbarkeit.ts';
import { MIN_SCHRUMPF, type Satzstil, satzRechnen } from '../../lib/text/satz.ts';
import { SICHER_RAND, satzStilAus } from '../../lib/text/stil.ts';
import { breitesteZeile, umbrechen } from '../../lib/text/umbruch.ts';
import type { Stift } from '../stift.ts';

const breiteMit = (stift: Stift) => (text: string) => stift.measureText(text).width;

/** How titles are laid out, for scripts outside the editor: they measure with a canvas and its font. */
export const textlayoutModul = {
  ...lesbarkeit,
  MIN_SCHRUMPF,
  SICHER_RAND,
  satzStilAus,
  umbrechen: (stift: Stift, text: string, breite: number) => umbrechen(breiteMit(stift), text, breite),
  breitesteZeile: (stift: Stift, zeilen: readonly string[]) => breitesteZeile(breiteMit(stift), zeilen),
  satzRechnen(
    stift: Stift,
    stil: Satzstil,
    breite: number,
    hoehe: number,
    schrift: (groesse: number) => void,
  ) {
    const messen = (text: string, groesse: number) => {
      schrift(groesse);
      return stift.measureText(text).width;
    };
    const satz = satzRechnen(messen, stil, breite, hoehe);
    // Measuring leaves the last size tried in force, which need not be the one chosen; this lets
    // the caller draw straight away.
    schrift(satz.groesse);
    return satz;
  },
};
