import type { Projektfarbe } from './farbtypen.ts';

/** Colour settings of a new project: plain Rec. 709 from end to end. */
export const PROJEKT_FARBE_STANDARD: Readonly<Projektfarbe> = {
  arbeit: 'bt709',
  darstellung: 'bt709',
  ausgabe: 'bt709',
  ausgabeBereich: 'tv',
};
