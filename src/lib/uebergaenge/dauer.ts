import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';

const KUERZESTER_UEBERGANG = 0.1;

/** Seconds that a new transition between two clips takes. */
export function neueUebergangsDauer(a: Clip, b: Clip): number {
  const kuerzerer = Math.min(clipDauer(a), clipDauer(b));
  return begrenzt(0.8 * kuerzerer, KUERZESTER_UEBERGANG, 0.5);
}

/** Holds a wished duration to what the two clips allow; a transition never covers a whole clip. */
export function uebergangsDauerBegrenzen(dauer: number, a: Clip, b: Clip): number {
  const laengste = 0.9 * Math.min(clipDauer(a), clipDauer(b));
  return begrenzt(dauer, KUERZESTER_UEBERGANG, laengste);
}
