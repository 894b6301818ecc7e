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
  const laute = wort.replace(/\P{L}/gu, '');
  const name = laute.length > 1 && laute === laute.toUpperCase();
  return !name && FUELL_WOERTER.test(laute.toLowerCase());
}

const gemeinsam = (a: { von: number; bis: number }, b: { von: number; bis: number }) =>
  Math.min(a.bis, b.bis) - Math.max(a.von, b.von);

/** Letters that a word has at least, and each digit, by the time that it takes to say them. */
const KUERZESTES = 3;
const JE_ZIFFER = 6;

const buchstaben = (text: string) =>
  Math.max(
    KUERZESTES,
    (text.match(/\p{L}/gu)?.length ?? 0) + JE_ZIFFER * (text.match(/\p{N}/gu)?.length ?? 0),
  );

/**
 * A word may take so many times as long as the letters of those around it: some vowels are long, most of all where a
 * sentence ends or draws breath.
 */
const SPIELRAUM = 1.5;
const SPIELRAUM_AM_ENDE = 3;
/** So many words on each side tell how slowly somebody speaks; where there are fewer, a letter takes at least so long. */
const UMGEBUNG = 4;
const LANGSAM = 0.12;

/** Until when each word may still be heard, by how slowly it is spoken. */
function wortenden(woerter: readonly Sprachzeile<'abschnitt'>[]): Sekunden<'abschnitt'>[] {
  const tempi = woerter.map(({ von, bis, text }) => (bis - von) / buchstaben(text));
  return woerter.map(({ von, text }, i) => {
    const umgebung = tempi.slice(Math.max(0, i - UMGEBUNG), i + UMGEBUNG + 1).sort((a, b) => a - b);
    const uebliches = umgebung[Math.floor(umgebung.length / 2)]!;
    const tempo = umgebung.length > UMGEBUNG ? uebliches : Math.max(LANGSAM, uebliches);
    const spielraum = /[\p{L}\p{N}]$/u.test(text) ? SPIELRAUM : SPIELRAUM_AM_ENDE;
    return von + spielraum * tempo * buchstaben(text);
  });
}

/** Filler words, and the sounds between or under the words that a recogniser passes over. */
export function fuellStellenBerechnen(
  woerter: readonly Sprachzeile<'abschnitt'>[],
  laute: readonly Pick<Lautkandidat, 'von' | 'bis'>[],
): Fuellstelle<'abschnitt'>[] {
  const stellen: Fuellstelle<'abschnitt'>[] = woerter
    .filter(({ text }) => istFuelllaut(text))
    .map(({ von, bis, text }) => ({ von, bis, art: 'wort', text: text.trim() }));
  const echte = woerter.filter(({ text }) => !istFuelllaut(text));
  const enden = wortenden(echte);
  for (const { von, bis } of laute) {
    const dauer = bis - von;
    if (dauer < 0.25 || dauer > 1.6) continue;
    const laut = { von, bis };
    // A recogniser stretches a word over the hesitation after it. What sounds before the word can be over is its own vowel.
    const dahinter = echte.every((wort, i) => gemeinsam(wort, laut) <= 0.12 * dauer || von >= enden[i]!);
    if (dahinter && !stellen.some((stelle) => gemeinsam(stelle, laut) > 0))
      stellen.push({ ...laut, art: 'laut' });
  }
  return stellen.sort((a, b) => a.von - b.von);
}
