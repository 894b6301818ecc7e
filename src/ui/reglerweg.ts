import { begrenzt } from '../lib/begrenzt.ts';

/** The range of a slider; `neutral` is the value at which it changes nothing. */
export interface Reglerbereich {
  min: number;
  max: number;
  neutral: number;
}

const imInnern = ({ min, max, neutral }: Reglerbereich) => neutral > min && neutral < max;

/** Whether the track has to be stretched on one side to have the neutral value in its middle. */
export const istGestreckt = (bereich: Reglerbereich): boolean =>
  imInnern(bereich) && Math.abs(bereich.min + bereich.max - 2 * bereich.neutral) > 1e-9;

/** Where a value lies on the track, from 0 to 1. */
export function reglerstelle(wert: number, bereich: Reglerbereich): number {
  const { min, max, neutral } = bereich;
  if (max <= min) return 0;
  if (!istGestreckt(bereich)) return begrenzt((wert - min) / (max - min), 0, 1);
  const halb = wert < neutral ? (wert - neutral) / (neutral - min) : (wert - neutral) / (max - neutral);
  return begrenzt((1 + halb) / 2, 0, 1);
}

/** The value at a place of the track, in whole steps. */
export function reglerwert(stelle: number, bereich: Reglerbereich, schritt: number): number {
  const { min, max, neutral } = bereich;
  const halb = 2 * stelle - 1;
  const wert = neutral + halb * (halb < 0 ? neutral - min : max - neutral);
  return inSchritten(wert, bereich, schritt);
}

/** The nearest value that a slider can have; without the tail of digits that adding steps leaves. */
export function inSchritten(wert: number, { min, max }: Reglerbereich, schritt: number): number {
  const ganz = min + Math.round((wert - min) / schritt) * schritt;
  return Number(begrenzt(ganz, min, max).toFixed(9));
}
