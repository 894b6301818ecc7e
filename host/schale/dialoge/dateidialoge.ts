import { imPfad, startbar } from '../../startbar.ts';
import type { Dateifilter, Dateiwahl, Sicherwahl } from '../schale.ts';
import { kdialog } from './kdialog.ts';
import { macDialoge } from './mac.ts';
import { windowsDialoge } from './windows.ts';
import { zenity } from './zenity.ts';

/** The system's file dialogs. Each gives null when the user cancels. */
export interface Dateidialoge {
  oeffnen(wahl: Dateiwahl, ort: Dialogort): Promise<string[] | null>;
  sichern(wahl: Sicherwahl, ort: Dialogort): Promise<string | null>;
  ordner(wahl: { titel?: string }, ort: Dialogort): Promise<string | null>;
}

export interface Dialogort {
  /** Folder in which the dialog begins. */
  ordner: string;
  /** Window of the X server that the dialog belongs to. */
  fenster?: number;
  /** The window has gone, and the dialog goes with it. */
  abbruch: AbortSignal;
}

/** Picks the dialogs of this system. On Linux those of the desktop in use come first. */
export function dateidialoge(system = process.platform, umgebung = process.env): Dateidialoge {
  if (system === 'darwin') return macDialoge;
  if (system === 'win32') return windowsDialoge;
  const da = (programm: string) => imPfad(programm, umgebung).some(startbar);
  const kde = /KDE/i.test(umgebung.XDG_CURRENT_DESKTOP ?? '');
  if (da('kdialog') && (kde || !da('zenity'))) return kdialog;
  if (da('zenity')) return zenity;
  const fehlt = async () => {
    throw new Error('Velmo wählt Dateien mit zenity oder kdialog. Installiere eines von beiden.');
  };
  return { oeffnen: fehlt, sichern: fehlt, ordner: fehlt };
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
