/** A number with exactly one decimal, as Germans write it: 2,0. */
export const eineStelle = (zahl: number): string => zahl.toFixed(1).replace('.', ',');

/** The same without a decimal that says nothing: 2. */
export const kurzeZahl = (zahl: number): string => eineStelle(zahl).replace(/,0$/, '');

/** A number of things, with the word that goes with it: 1 Stelle, 3 Stellen. */
export const mitWort = (anzahl: number, eines: string, mehrere: string): string =>
  `${anzahl} ${anzahl === 1 ? eines : mehrere}`;
