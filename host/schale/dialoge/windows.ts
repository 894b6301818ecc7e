import { basename, dirname, isAbsolute } from 'node:path';
import type { Dateifilter } from '../schale.ts';
import { erfolgreichRufen, powershell } from '../system/rufen.ts';
import { alleDateien, type Dateidialoge, type Dialogort } from './dialogform.ts';

/** Stands in no path. */
const TRENNER = '|';

/** File dialogs of Windows. Values come through the environment. */
export const windowsDialoge: Dateidialoge = {
  oeffnen: async ({ titel, filter, mehrere }, ort) => {
    const pfade = await zeigen('OpenFileDialog', 'FileNames', ort, {
      Title: titel,
      Filter: filterText(filter),
      InitialDirectory: ort.ordner,
      Multiselect: mehrere ?? false,
    });
    return pfade?.split(TRENNER) ?? null;
  },
  sichern: ({ titel, vorschlag, filter }, ort) =>
    zeigen('SaveFileDialog', 'FileName', ort, {
      Title: titel,
      Filter: filterText(filter),
      InitialDirectory: isAbsolute(vorschlag) ? dirname(vorschlag) : ort.ordner,
      FileName: basename(vorschlag),
      // We ask ourselves, after the name has got its ending.
      OverwritePrompt: false,
    }),
  ordner: ({ titel = 'Ordner wählen' }, ort) =>
    zeigen('FolderBrowserDialog', 'SelectedPath', ort, { Description: titel, SelectedPath: ort.ordner }),
};

/** Shows one of the system's dialogs with these properties. */
async function zeigen(
  dialog: string,
  ergebnis: string,
  { abbruch }: Dialogort,
  werte: Record<string, string | boolean>,
): Promise<string | null> {
  const setzen = Object.keys(werte)
    .map((name) => `$d.${name}=$w.${name};`)
    .join('');
  const ausgabe = await erfolgreichRufen(
    ...powershell(
      `Add-Type -AssemblyName System.Windows.Forms;$w=ConvertFrom-Json $env:VELMO_WERTE;$d=New-Object System.Windows.Forms.${dialog};${setzen}$o=New-Object System.Windows.Forms.Form -Property @{TopMost=$true};if($d.ShowDialog($o) -eq "OK"){[Console]::Write("="+($d.${ergebnis} -join "${TRENNER}"))}`,
      { VELMO_WERTE: JSON.stringify(werte) },
      { abbruch },
    ),
  );
  return ausgabe.startsWith('=') ? ausgabe.slice(1) : null;
}

function filterText(filter: Dateifilter[]): string {
  const muster = (eintrag: Dateifilter) =>
    alleDateien(eintrag) ? '*.*' : eintrag.endungen.map((endung) => `*.${endung}`).join(';');
  return filter.map((eintrag) => `${eintrag.name}|${muster(eintrag)}`).join('|');
}
