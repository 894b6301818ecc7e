import { stat } from 'node:fs/promises';
import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { applescript, erfolgreichRufen, powershell, rufen } from './rufen.ts';

/** What the user's system does for the program. */
export interface Auftraege {
  inPapierkorb(pfad: string): Promise<unknown>;
  /** Opens the file manager with the file selected. */
  imDateimanagerZeigen(pfad: string): Promise<unknown>;
  /** Opens a folder, or an address such as "mailto:", with the program meant for it. */
  oeffnen(ziel: string): Promise<unknown>;
}

const linux: Auftraege = {
  inPapierkorb: (pfad) => erfolgreichRufen('gio', ['trash', '--', pfad]),
  imDateimanagerZeigen: async (pfad) => {
    const { code } = await rufen('gdbus', [
      ...['call', '--session', '--dest', 'org.freedesktop.FileManager1'],
      ...['--object-path', '/org/freedesktop/FileManager1'],
      ...['--method', 'org.freedesktop.FileManager1.ShowItems'],
      ...[JSON.stringify([pathToFileURL(pfad).href]), "''"],
    ]).catch(() => ({ code: -1 }));
    // Not every file manager can select a file; its folder is the next best.
    if (code !== 0) await linux.oeffnen(await ordnerVon(pfad));
  },
  oeffnen: (ziel) => erfolgreichRufen('xdg-open', [ziel]),
};

const mac: Auftraege = {
  inPapierkorb: (pfad) =>
    erfolgreichRufen(
      ...applescript('tell application "Finder" to delete (POSIX file (item 1 of argv) as alias)', [pfad]),
    ),
  imDateimanagerZeigen: (pfad) => erfolgreichRufen('open', ['-R', pfad]),
  oeffnen: (ziel) => erfolgreichRufen('open', [ziel]),
};

const windows: Auftraege = {
  inPapierkorb: (pfad) =>
    erfolgreichRufen(
      ...powershell(
        'Add-Type -AssemblyName Microsoft.VisualBasic;[Microsoft.VisualBasic.FileIO.FileSystem]::DeleteFile($env:VELMO_PFAD,"OnlyErrorDialogs","SendToRecycleBin")',
        { VELMO_PFAD: pfad },
      ),
    ),
  // The file manager ends with 1 even when all went well.
  imDateimanagerZeigen: (pfad) => rufen('explorer.exe', ['/select,', pfad]),
  oeffnen: (ziel) => erfolgreichRufen(...powershell('Start-Process $env:VELMO_ZIEL', { VELMO_ZIEL: ziel })),
};

export const systemAuftraege = (system = process.platform): Auftraege =>
  system === 'darwin' ? mac : system === 'win32' ? windows : linux;

async function ordnerVon(pfad: string): Promise<string> {
  return (await stat(pfad)).isDirectory() ? pfad : dirname(pfad);
}
