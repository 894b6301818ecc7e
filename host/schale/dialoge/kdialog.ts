/*
 * Turns each request into a call of the `kdialog` program and reads the answer from its exit code
 * and output. File dialogs share `zeigen`, while messages map the exit code back to a button.
 */
import { isAbsolute, join } from 'node:path';
import type { Dateifilter } from '../schale.ts';
import { rufen } from '../system/rufen.ts';
import { alleDateien, type Dialogort, knopffolge, meldungstext, type Systemdialoge } from './dialogform.ts';

/** File dialogs of KDE. */
export const kdialog: Systemdialoge = {
  oeffnen: async ({ titel, filter, mehrere }, ort) => {
    const mehr = mehrere ? ['--multiple', '--separate-output'] : [];
    const pfade = await zeigen(
      [...mehr, '--title', titel, '--getopenfilename', ort.ordner, muster(filter)],
      ort,
    );
    // With `--separate-output` each path has its own line; a single choice gives a list of one.
    return pfade?.split('\n') ?? null;
  },
  sichern: ({ titel, vorschlag, filter }, ort) => {
    // An absolute proposal brings its own folder; "export.mp4" in "/a" becomes "/a/export.mp4".
    const pfad = isAbsolute(vorschlag) ? vorschlag : join(ort.ordner, vorschlag);
    return zeigen(['--title', titel, '--getsavefilename', pfad, muster(filter)], ort);
  },
  ordner: ({ titel = 'Ordner wählen' }, ort) =>
    zeigen(['--title', titel, '--getexistingdirectory', ort.ordner], ort),
  melden: async (meldung, erledigt) => {
    const { knoepfe, titel, abbruch } = meldung;
    const worte = ['--title', titel];
    if (knoepfe.length === 1) {
      // With one button there is nothing to tell apart, so the exit code is ignored.
      await rufen('kdialog', [...worte, '--error', meldungstext(meldung)], { abbruch: erledigt });
      return 0;
    }
    // With two buttons Escape would press the second one, so a third always stands for turning away.
    const [ja = '', nein = '', weg = 'Abbrechen'] = knopffolge(meldung);
    const namen = ['--yes-label', ja, '--no-label', nein, '--cancel-label', weg];
    const alle = [...worte, ...namen, '--warningyesnocancel', meldungstext(meldung)];
    const { code } = await rufen('kdialog', alle, { abbruch: erledigt });
    // Codes 0, 1 and 2 stand for yes, no and cancel. For ['Nein', 'Ja'] with `vorgabe` 1, 'Ja'
    // comes first, so code 0 leads back to index 1. A word that isn't among the buttons gives
    // `abbruch`.
    const knopf = knoepfe.indexOf([ja, nein, weg][code] ?? '');
    return knopf < 0 ? abbruch : knopf;
  },
};

async function zeigen(argumente: string[], { fenster, abbruch }: Dialogort): Promise<string | null> {
  const zu = fenster ? ['--attach', String(fenster)] : [];
  const { code, ausgabe, fehler } = await rufen('kdialog', [...zu, ...argumente], { abbruch });
  if (code === 0) return ausgabe.replace(/\n$/, '');
  // Code 1 is the user's cancel; any other code but 0 is a failure.
  if (code === 1) return null;
  throw new Error(`Der Dateidialog lässt sich nicht öffnen: ${fehler.trim()}`);
}

/** One line for each filter. Endings count in upper and lower case. */
function muster(filter: Dateifilter[]): string {
  return filter
    .map((eintrag) => {
      const endungen = alleDateien(eintrag) ? ['*'] : eintrag.endungen.map((endung) => `*.${endung}`);
      return `${eintrag.name} (${endungen.join(' ')})`;
    })
    .join('\n');
}
