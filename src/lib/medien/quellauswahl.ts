import type { Medienart } from '../projekt/typen.ts';

/** The part of a file that the source monitor marks for inserting. */
export interface Quellauswahl {
  von: number;
  bis: number;
}

/** Shortest part that can be marked, in seconds. */
export const KLEINSTE_AUSWAHL = 0.1;

/** Moves the in mark to a time; it stays before the out mark and inside the file. */
export const anfangSetzen = ({ bis }: Quellauswahl, zeit: number): Quellauswahl => ({
  von: Math.max(0, Math.min(zeit, bis - KLEINSTE_AUSWAHL)),
  bis,
});

/** Moves the out mark to a time; it stays behind the in mark. */
export const endeSetzen = ({ von }: Quellauswahl, zeit: number): Quellauswahl => ({
  von,
  bis: Math.max(zeit, von + KLEINSTE_AUSWAHL),
});

/** Less than this is missing from a whole file, in seconds. */
const SPIEL = 0.05;

export const istGanz = ({ von, bis }: Quellauswahl, laenge: number): boolean => bis - von >= laenge - SPIEL;

const GANZ: Record<Medienart, string> = {
  video: 'Ganzes Video einfügen',
  audio: 'Ganzen Ton einfügen',
  image: 'Bild einfügen',
  other: 'Ganzes Video einfügen',
};

/** What the button says that inserts the marked part. */
export const einfuegeText = (art: Medienart, auswahl: Quellauswahl, laenge: number): string =>
  istGanz(auswahl, laenge) ? GANZ[art] : `Auswahl einfügen · ${(auswahl.bis - auswahl.von).toFixed(1)} s`;
