import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import type { Lautkandidat } from './laute.ts';
import type { Sprachzeile } from './zeilen.ts';

/** A spot that says nothing: a filler word, or a held sound that is no word. */
export interface Fuellstelle<A extends Zeitbezug = 'datei'> {
  von: Sekunden<A>;
  bis: Sekunden<A>;
  art: 'wort' | 'laut';
  text?: string;
}

/** Whole words such as "äh", "ehm" and "hm". */
export const FUELL_WOERTER = /^(?:[äöeu]h+m*|(?:h|mh|er|e)m+)$/;

/** Whether a word only fills a pause. "EM" and "UHM" are names. */
export function istFuelllaut(wort: string): boolean {
  const buchstaben = wort.replace(/\P{L}/gu, '');
  const name = buchstaben.length > 1 && buchstaben === buchstaben.toUpperCase();
  return !name && FUELL_WOERTER.test(buchstaben.toLowerCase());
}

const gemeinsam = (a: { von: number; bis: number }, b: { von: number; bis: number }) =>
  Math.min(a.bis, b.bis) - Math.max(a.von, b.von);

/** Filler words, and the sounds between or under the words that a recogniser passes over. */
export function fuellStellenBerechnen(
  woerter: readonly Sprachzeile<'abschnitt'>[],
  laute: readonly Pick<Lautkandidat, 'von' | 'bis'>[],
): Fuellstelle<'abschnitt'>[] {
  const stellen: Fuellstelle<'abschnitt'>[] = woerter
    .filter(({ text }) => istFuelllaut(text))
    .map(({ von, bis, text }) => ({ von, bis, art: 'wort', text: text.trim() }));
  for (const { von, bis } of laute) {
    const dauer = bis - von;
    if (dauer < 0.25 || dauer > 1.6) continue;
    const laut = { von, bis };
    // A recogniser stretches a word over the hesitation after it.
    const verdeckt = woerter
      .filter((wort) => gemeinsam(wort, laut) > 0.12 * dauer)
      .every((wort) => wort.bis - wort.von > 0.9 && dauer <= 0.6 * (wort.bis - wort.von));
    if (verdeckt && !stellen.some((stelle) => gemeinsam(stelle, laut) > 0))
      stellen.push({ ...laut, art: 'laut' });
  }
  return stellen.sort((a, b) => a.von - b.von);
}
