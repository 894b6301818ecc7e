import type { Dateifilter, Dateiwahl, Meldung, Ordnerwahl, Sicherwahl } from '../schale.ts';

/** The system's own dialogs. The file dialogs give null when the user cancels. */
export interface Systemdialoge {
  oeffnen(wahl: Dateiwahl, ort: Dialogort): Promise<string[] | null>;
  sichern(wahl: Sicherwahl, ort: Dialogort): Promise<string | null>;
  /** One folder, or with `mehrere` a list of them where the system can do that. */
  ordner(wahl: Ordnerwahl, ort: Dialogort, mehrere?: boolean): Promise<string | string[] | null>;
  /** Gives the index of the pressed button. For when the browser shows no window of ours. */
  melden(meldung: Meldung, erledigt?: AbortSignal): Promise<number>;
}

/** Where a dialog begins, and the window that it stands before. */
export interface Dialogort {
  /** Folder in which the dialog begins. */
  ordner: string;
  /** Window of the X server that the dialog belongs to. */
  fenster?: number;
  /** The window has gone, and the dialog goes with it. */
  abbruch: AbortSignal;
}

/** What a system's own box of a message says. */
export const meldungstext = ({ text, detail }: Meldung): string => (detail ? `${text}\n\n${detail}` : text);

/** The buttons with the one that Enter presses first, which the systems' boxes take for the default. */
export const knopffolge = ({ knoepfe, vorgabe }: Meldung): string[] => [
  knoepfe[vorgabe]!,
  ...knoepfe.filter((_, nr) => nr !== vorgabe),
];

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
