import { ZAHL, zahlWert } from './muster.ts';
import { ZAHLWOERTER } from './zahlwort.ts';

const ZEITEN = ['tage', 'monate', 'jahre', 'stunden', 'minuten', 'sekunden'] as const;
export type Zeiteinheit = (typeof ZEITEN)[number];

/** A number with its unit that a text names. */
export interface Mengenangabe {
  zahl: number;
  einheit: 'preis' | 'prozent' | Zeiteinheit;
  text: string;
}

const ANFANG = '(?<![\\p{L}\\p{N}]|\\d[.,])';
const ENDE = '(?![\\p{L}\\p{N}])';
const mitEinheit = (worte: string) => new RegExp(`${ANFANG}(${ZAHL})\\s*(?:${worte})`, 'giu');

/** Each form in which an amount is named, in the order in which they are told. */
const EINHEITEN_MUSTER: readonly { einheit: Mengenangabe['einheit']; muster: RegExp }[] = [
  { einheit: 'preis', muster: mitEinheit(`€|(?:euro|eur)${ENDE}`) },
  // The sign behind a number belongs to that number.
  {
    einheit: 'preis',
    muster: new RegExp(`(?:(?<!\\d\\s*)€|(?<![\\p{L}\\p{N}]|\\d\\s+)eur)\\s*(${ZAHL})`, 'giu'),
  },
  { einheit: 'tage', muster: mitEinheit(`(?:tag|tage|tagen)${ENDE}`) },
  { einheit: 'monate', muster: mitEinheit(`(?:monat|monate|monaten)${ENDE}`) },
  { einheit: 'jahre', muster: mitEinheit(`(?:jahr|jahre|jahren)${ENDE}`) },
  { einheit: 'stunden', muster: mitEinheit(`(?:stunde|stunden|std)${ENDE}`) },
  { einheit: 'minuten', muster: mitEinheit(`(?:minute|minuten|min)${ENDE}`) },
  { einheit: 'sekunden', muster: mitEinheit(`(?:sekunde|sekunden|sek)${ENDE}`) },
  { einheit: 'prozent', muster: mitEinheit(`%|prozent${ENDE}`) },
];

export const ZEIT_SEKUNDEN: Readonly<Record<Zeiteinheit, number>> = {
  sekunden: 1,
  minuten: 60,
  stunden: 3600,
  tage: 86_400,
  monate: 2_592_000,
  jahre: 31_536_000,
};

const inZiffern = (text: string) =>
  text.replace(/[\p{L}\p{N}]+/gu, (wort) => String(ZAHLWOERTER.get(wort.toLowerCase()) ?? wort));

/** The amounts that a text names. */
export function mengenAngaben(text: string, { zahlwoerter = false } = {}): Mengenangabe[] {
  const gelesen = zahlwoerter ? inZiffern(text) : text;
  return EINHEITEN_MUSTER.flatMap(({ einheit, muster }) =>
    [...gelesen.matchAll(muster)].map(([stelle, zahl]) => ({
      zahl: zahlWert(zahl!),
      einheit,
      text: stelle.trim(),
    })),
  );
}

/** A length of time that a text names. */
export interface Zeitspanne {
  sek: number;
  text: string;
}

/** All lengths of time in a text, the longest first. */
export const zeitspannen = (text: string): Zeitspanne[] =>
  mengenAngaben(text, { zahlwoerter: true })
    .flatMap(({ zahl, einheit, text: stelle }) =>
      einheit === 'preis' || einheit === 'prozent'
        ? []
        : { sek: zahl * ZEIT_SEKUNDEN[einheit], text: stelle },
    )
    .sort((a, b) => b.sek - a.sek);

export const zeitspanne = (text: string): Zeitspanne | null => zeitspannen(text)[0] ?? null;
