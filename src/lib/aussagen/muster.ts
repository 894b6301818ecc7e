/** Patterns for German text: `\b` and `\w` know neither umlauts nor ß. */

const VOR = '(?<![\\p{L}\\p{N}])';
const NACH = '(?![\\p{L}\\p{N}])';

/** A number as Germans write it: 3, 9,99 or 1.500,50; a lone point before one or two digits is a decimal one, too. */
export const ZAHL = '(?:\\d{1,3}(?:\\.\\d{3})+(?:,\\d+)?|\\d+(?:[.,]\\d+)?)';

/** What such a number is worth. */
export const zahlWert = (text: string): number =>
  Number(
    /^\d{1,3}(\.\d{3})+(,|$)/.test(text)
      ? text.replaceAll('.', '').replace(',', '.')
      : text.replace(',', '.'),
  );

/** The text of a pattern that holds only for whole words. */
export const ganz = (muster: string): string => `${VOR}(?:${muster})${NACH}`;

/** A pattern that holds where a text has one of these words, whatever their case. */
export const woerter = (muster: string, schalter = ''): RegExp => new RegExp(ganz(muster), `iu${schalter}`);

/** One word and later, in the same sentence, another. */
export const paar = (erstes: string, zweites: string, hoechstens = 60): RegExp =>
  new RegExp(`${ganz(erstes)}[^.?!]{2,${hoechstens}}${ganz(zweites)}`, 'iu');

/** How often a pattern with the flag `g` holds. */
export const anzahlVon = (text: string, muster: RegExp): number => text.match(muster)?.length ?? 0;

/** The words of a list. */
export const menge = (liste: string): ReadonlySet<string> => new Set(liste.trim().split(/\s+/));
