import type { Medienart, Medium } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** The part of a file that the source monitor marks for inserting. */
export interface Quellauswahl {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Shortest part that can be marked, in seconds. */
export const KLEINSTE_AUSWAHL = 0.1;
/** Less than this may be missing from a whole file, in seconds. */
const SPIEL = 0.05;

/** Moves the in mark to a time; it stays before the out mark and inside the file. */
export const anfangSetzen = ({ bis }: Quellauswahl, zeit: Sekunden<'datei'>): Quellauswahl => ({
  von: Math.max(0, Math.min(zeit, bis - KLEINSTE_AUSWAHL)),
  bis,
});

/** Moves the out mark to a time; it stays behind the in mark. */
export const endeSetzen = ({ von }: Quellauswahl, zeit: Sekunden<'datei'>): Quellauswahl => ({
  von,
  bis: Math.max(zeit, von + KLEINSTE_AUSWAHL),
});

/** Length of a file on the source monitor's track, which never vanishes. */
export const quelllaenge = ({ duration }: Pick<Medium, 'duration'>): number => duration || 0.01;

/** Whether the marks leave out nothing of a file that anyone would miss. */
export const istGanz = (medium: Pick<Medium, 'duration'>, { von, bis }: Quellauswahl): boolean =>
  bis - von >= quelllaenge(medium) - SPIEL;

const GANZ: Record<Medienart, string> = {
  video: 'Ganzes Video einfügen',
  audio: 'Ganzen Ton einfügen',
  image: 'Bild einfügen',
  other: 'Ganzes Video einfügen',
};

/** What the button says that inserts the marked part. */
export function einfuegeText(medium: Pick<Medium, 'kind' | 'duration'>, auswahl: Quellauswahl): string {
  if (istGanz(medium, auswahl)) return GANZ[medium.kind];
  return `Auswahl einfügen · ${(auswahl.bis - auswahl.von).toFixed(1)} s`;
}
