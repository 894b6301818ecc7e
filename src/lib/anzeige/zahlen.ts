/** A number with exactly one decimal, as Germans write it: 2,0. */
export const eineStelle = (zahl: number): string => zahl.toFixed(1).replace('.', ',');

/** The same without a decimal that says nothing: 2. */
export const kurzeZahl = (zahl: number): string => eineStelle(zahl).replace(/,0$/, '');

/** The first of many names, and how many more there are. One more is named, too: its words would take as much room. */
export function aufgezaehlt(namen: readonly string[], genannte = 5): string {
  if (namen.length <= genannte + 1) return namen.join(', ');
  return `${namen.slice(0, genannte).join(', ')} und ${namen.length - genannte} weitere`;
}

/** A number of things, with the word that goes with it: 1 Stelle, 3 Stellen. */
export const mitWort = (anzahl: number, eines: string, mehrere: string): string =>
  `${anzahl} ${anzahl === 1 ? eines : mehrere}`;
