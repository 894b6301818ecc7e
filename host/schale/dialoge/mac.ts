/*
 * Builds AppleScript for each dialog and runs it with the values as arguments, so quotes in a
 * title can't break the script. Lists come back as one text joined by a separator and are split
 * here. A cancelled file dialog gives null, and other failures throw.
 */
import { basename, dirname, isAbsolute } from 'node:path';
import { applescript, rufen } from '../system/rufen.ts';
import { alleDateien, type Dialogort, meldungstext, type Systemdialoge } from './dialogform.ts';

/** Stands in no path. */
const TRENNER = '//';
/** Gives what was chosen, one or several, as one text. */
const ALS_LISTE = `set pfade to {}
repeat with datei in (gewaehlt as list)
  set end of pfade to POSIX path of datei
end repeat
set AppleScript's text item delimiters to "${TRENNER}"
return pfade as text`;
/**
 * AppleScript's error number for a cancel by the user, looked for in the error text because a
 * cancel also ends with a failing exit code.
 */
const ABGEBROCHEN = '(-128)';

/** File dialogs of macOS. Values come as arguments: title, start folder, then the rest. */
export const macDialoge: Systemdialoge = {
  oeffnen: async ({ titel, filter, mehrere }, ort) => {
    // A single filter for every file lifts the limit altogether. The list is then empty, only two
    // arguments arrive, and the script takes its branch without `of type`.
    const endungen = filter.some(alleDateien) ? [] : filter.flatMap((eintrag) => eintrag.endungen);
    const pfade = await zeigen(
      `if (count of argv) > 2 then
  set gewaehlt to choose file with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)) of type (items 3 thru -1 of argv) ${mehrere ? 'with' : 'without'} multiple selections allowed
else
  set gewaehlt to choose file with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)) ${mehrere ? 'with' : 'without'} multiple selections allowed
end if
${ALS_LISTE}`,
      [titel, ort.ordner, ...endungen],
      ort,
    );
    return pfade?.split(TRENNER) ?? null;
  },
  // This dialog takes no filter, so the name comes back as typed.
  sichern: ({ titel, vorschlag }, ort) =>
    zeigen(
      'return POSIX path of (choose file name with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)) default name (item 3 of argv))',
      [titel, isAbsolute(vorschlag) ? dirname(vorschlag) : ort.ordner, basename(vorschlag)],
      ort,
    ),
  ordner: async ({ titel = 'Ordner wählen' }, ort, mehrere) => {
    const pfade = await zeigen(
      `set gewaehlt to choose folder with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)) ${mehrere ? 'with' : 'without'} multiple selections allowed
${ALS_LISTE}`,
      [titel, ort.ordner],
      ort,
    );
    // Without `mehrere` the joined text holds just one path and needs no splitting.
    return mehrere ? (pfade?.split(TRENNER) ?? null) : pfade;
  },
  melden: async (meldung, erledigt) => {
    // The script reads by position: title, text, default button, then all buttons from the fourth
    // on. The default therefore stands twice, as in [title, text, 'Abbrechen', 'Abbrechen',
    // 'Ersetzen'].
    const werte = [
      meldung.titel,
      meldungstext(meldung),
      meldung.knoepfe[meldung.vorgabe]!,
      ...meldung.knoepfe,
    ];
    const { ausgabe } = await rufen(
      ...applescript(
        'return button returned of (display dialog (item 2 of argv) with title (item 1 of argv) buttons (items 4 thru -1 of argv) default button (item 3 of argv) with icon caution)',
        werte,
        { abbruch: erledigt },
      ),
    );
    // The script prints the pressed button's words. Output that matches none, as after a call that
    // was broken off, counts as turning away.
    const knopf = meldung.knoepfe.indexOf(ausgabe.trim());
    return knopf < 0 ? meldung.abbruch : knopf;
  },
};

async function zeigen(skript: string, werte: string[], { abbruch }: Dialogort): Promise<string | null> {
  const { code, ausgabe, fehler } = await rufen(...applescript(skript, werte, { abbruch }));
  // Only the newline that ends the output is cut off; the path itself stays as it is.
  if (code === 0) return ausgabe.replace(/\n$/, '');
  if (fehler.includes(ABGEBROCHEN)) return null;
  throw new Error(`Der Dateidialog lässt sich nicht öffnen: ${fehler.trim()}`);
}
