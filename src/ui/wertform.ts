import { zahlLesen, zahlText } from './zahl.ts';

/** How a value is written beside its slider, and read again from what someone types there. */
export interface Wertform {
  text(wert: number): string;
  /** Null when the text holds no value. */
  lesen(text: string): number | null;
  /** All that there is to say, where the field only has room for the number. */
  ganz?(wert: number): string;
}

interface Zahlform {
  /** The number shown for 1: 100 for percentages. */
  faktor?: number;
  /** The value that is shown as 0. */
  nullwert?: number;
  stellen?: number;
  einheit?: string;
  mitPlus?: boolean;
  /** Stands in place of 0. */
  wort?: string;
  /** Follows the unit where there is no room for it. */
  zusatz?: string;
}

/** Closer than this to the neutral value, a value counts as neutral. */
const NEUTRAL = 0.001;

/** A value as a number with its unit. */
export function zahlform({
  faktor = 1,
  nullwert = 0,
  stellen = 0,
  einheit = '',
  mitPlus,
  wort,
  zusatz,
}: Zahlform = {}): Wertform {
  const text = (wert: number) =>
    wort !== undefined && Math.abs(wert - nullwert) < NEUTRAL
      ? wort
      : zahlText((wert - nullwert) * faktor, stellen, mitPlus) + einheit;
  return {
    text,
    ...(zusatz && { ganz: (wert) => text(wert) + zusatz }),
    lesen(eingabe) {
      if (wort !== undefined && eingabe.trim().toLowerCase() === wort.toLowerCase()) return nullwert;
      const zahl = zahlLesen(eingabe);
      return zahl === null ? null : zahl / faktor + nullwert;
    },
  };
}
