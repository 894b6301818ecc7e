import type { Dateifilter, Dateiwahl, Ordnerwahl, Sicherwahl } from '../schale.ts';

/** The system's file dialogs. Each gives null when the user cancels. */
export interface Dateidialoge {
  oeffnen(wahl: Dateiwahl, ort: Dialogort): Promise<string[] | null>;
  sichern(wahl: Sicherwahl, ort: Dialogort): Promise<string | null>;
  ordner(wahl: Ordnerwahl, ort: Dialogort): Promise<string | null>;
}

export interface Dialogort {
  /** Folder in which the dialog begins. */
  ordner: string;
  /** Window of the X server that the dialog belongs to. */
  fenster?: number;
  /** The window has gone, and the dialog goes with it. */
  abbruch: AbortSignal;
}

/** Every file: a filter without a limit. */
export const alleDateien = ({ endungen }: Dateifilter) => endungen.includes('*');

/** Some dialogs give the name as it was typed: it gets the ending that its kind of file needs. */
export function mitEndung(pfad: string, { filter, vorschlag }: Sicherwahl): string {
  const endungen = filter.flatMap((eintrag) => (alleDateien(eintrag) ? [] : eintrag.endungen));
  const hat = (name: string) =>
    endungen.find((endung) => name.toLowerCase().endsWith(`.${endung.toLowerCase()}`));
  const fehlende = hat(vorschlag) ?? endungen[0];
  return hat(pfad) || fehlende === undefined ? pfad : `${pfad}.${fehlende}`;
}
