/*
 * Chooses one set of dialogs by platform and, outside macOS and Windows, by the programs found in
 * the path.
 */
import { imPfad, startbar } from '../../startbar.ts';
import type { Systemdialoge } from './dialogform.ts';
import { kdialog } from './kdialog.ts';
import { macDialoge } from './mac.ts';
import { windowsDialoge } from './windows.ts';
import { zenity } from './zenity.ts';

/** Picks the dialogs of this system. On Linux those of the desktop in use come first. */
export function systemdialoge(system = process.platform, umgebung = process.env): Systemdialoge {
  if (system === 'darwin') return macDialoge;
  if (system === 'win32') return windowsDialoge;
  const da = (programm: string) => imPfad(programm, umgebung).some(startbar);
  const kde = /KDE/i.test(umgebung.XDG_CURRENT_DESKTOP ?? '');
  // With both programs installed, `kdialog` wins only on a KDE desktop; alone, it serves any
  // desktop.
  if (da('kdialog') && (kde || !da('zenity'))) return kdialog;
  if (da('zenity')) return zenity;
  const fehlt = async () => {
    throw new Error('Velmo wählt Dateien mit zenity oder kdialog. Installiere eines von beiden.');
  };
  // The lack of both shows only when a dialog is called for, not at the start.
  return { oeffnen: fehlt, sichern: fehlt, ordner: fehlt, melden: fehlt };
}
