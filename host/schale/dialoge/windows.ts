import { basename, dirname, isAbsolute } from 'node:path';
import type { Dateifilter } from '../schale.ts';
import { erfolgreichRufen, powershell } from '../system/rufen.ts';
import { alleDateien, type Dialogort, knopffolge, meldungstext, type Systemdialoge } from './dialogform.ts';

/** Kinds of the system's message box, by the number of their buttons, with the buttons' own words. */
const KNOEPFE = [
  ['OK', 'OK'],
  ['YesNo', 'Ja', 'Nein'],
  ['YesNoCancel', 'Ja', 'Nein', 'Abbrechen'],
] as const;
/** What it returns for yes, no and cancel. */
const ERGEBNISSE = ['6', '7', '2'];

/** Stands in no path. */
const TRENNER = '|';

/** File dialogs of Windows. Values come through the environment. */
export const windowsDialoge: Systemdialoge = {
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
  melden: async (meldung, erledigt) => {
    // The system's box has buttons with fixed words, so the text says what each of them does.
    const knoepfe = knopffolge(meldung);
    const [art, ...worte] = KNOEPFE[knoepfe.length - 1] ?? KNOEPFE[0];
    const legende = knoepfe.length > 1 ? knoepfe.map((knopf, nr) => `${worte[nr]}: ${knopf}`) : [];
    const text = [meldungstext(meldung), ...legende].join('\n\n');
    const ausgabe = await erfolgreichRufen(
      ...powershell(
        `Add-Type -AssemblyName System.Windows.Forms;[Console]::Write([int][System.Windows.Forms.MessageBox]::Show($env:VELMO_TEXT,$env:VELMO_TITEL,"${art}","Warning"))`,
        { VELMO_TEXT: text, VELMO_TITEL: meldung.titel },
        { abbruch: erledigt },
      ),
    );
    const knopf = knoepfe[ERGEBNISSE.indexOf(ausgabe)];
    return knopf === undefined ? meldung.abbruch : meldung.knoepfe.indexOf(knopf);
  },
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
