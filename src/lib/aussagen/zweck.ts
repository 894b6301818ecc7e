/*
 * Sorts a German text into one of four purposes, or 'sonst', by counting phrase patterns. Each
 * purpose's patterns run over the text, a fitting description of the picture adds a point for
 * demonstration, and the purpose with the most points wins. Every point also leaves one entry in
 * `marken`, so a result can be traced back to what caused it.
 */
import { woerter } from './muster.ts';

/** What a statement does for the one who hears it. */
export type Zweck = 'problem' | 'demonstration' | 'ergebnis' | 'erklaerung';

export const ZWECK_NAMEN: Record<Zweck | 'sonst', string> = {
  problem: 'Problem',
  demonstration: 'Demonstration',
  erklaerung: 'Erklärung',
  ergebnis: 'Ergebnis',
  sonst: 'unbestimmt',
};

/** Phrases that show a purpose. Of equals the earlier purpose goes first. */
const ZWECK_MUSTER: Record<Zweck, readonly RegExp[]> = {
  problem: [
    woerter('problem|schwierig|ärgerlich|nervt|nervig|mühsam|umständlich'),
    woerter('(?:funktioniert|klappt|geht|läuft)\\s+(?:aber\\s+)?nicht'),
    woerter('geht nicht|kaputt|defekt|fehler|scheitert|hakt|stockt'),
    woerter('das schlimmste|der haken|das dumme daran|leider'),
  ],
  demonstration: [
    woerter('so geht|so macht man|hier siehst du|hier sieht man|ich zeige|zeig ich|schau'),
    woerter('drück|drücke|drückst|klick|klicke|tippe|zieh|ziehst|halte|hältst'),
    woerter('einfach so|genau so|wie hier|siehst du hier'),
    woerter('schritt\\s+(?:eins|zwei|drei|1|2|3)'),
  ],
  ergebnis: [
    woerter('am ende|das ergebnis|unterm strich|fertig|und schon'),
    woerter('danach|hinterher|jetzt ist|dann hast du|so sieht das aus|so sieht das dann aus'),
  ],
  erklaerung: [
    woerter('weil|deshalb|darum|deswegen|denn'),
    woerter('der grund ist|der grund dafür|das liegt daran|das bedeutet|das heißt|das heisst'),
    woerter('funktioniert so|dahinter steckt|der trick ist|der trick dabei'),
  ],
};

const VORGEFUEHRT = /führen etwas vor|führt etwas vor|in der Hand|Nahaufnahme/i;

export interface Zweckbefund {
  zweck: Zweck | 'sonst';
  /** The phrases that showed it. */
  marken: string[];
  /**
   * Patterns that matched, not occurrences: "kaputt" and "defekt" in one text give problem a
   * single point, as both stand in the same pattern.
   */
  zahlen: Record<Zweck, number>;
}

/** The purpose of a text; `bildText` says what shows meanwhile. */
export function zweckErkennen(text: string, bildText = ''): Zweckbefund {
  const marken: string[] = [];
  const zahlen: Record<Zweck, number> = { problem: 0, demonstration: 0, ergebnis: 0, erklaerung: 0 };
  const arten = Object.keys(zahlen) as Zweck[];
  for (const art of arten)
    for (const muster of ZWECK_MUSTER[art]) {
      const [stelle] = text.match(muster) ?? [];
      if (stelle === undefined) continue;
      zahlen[art]++;
      marken.push(stelle);
    }
  // The picture adds one point at most, which is enough where the text gives none. Its mark keeps
  // the start of the description, not the words that matched.
  if (VORGEFUEHRT.test(bildText)) {
    zahlen.demonstration++;
    marken.push(`(Bild) ${bildText.trim().slice(0, 40)}`);
  }
  // Only a higher count replaces the best so far, so the key order of `zahlen` settles ties: one
  // point each for problem and ergebnis gives problem. Without any points problem is left as well,
  // hence the check for zero.
  const meiste = arten.reduce((beste, art) => (zahlen[art] > zahlen[beste] ? art : beste));
  return { zweck: zahlen[meiste] ? meiste : 'sonst', marken, zahlen };
}
