/*
 * Turns requests for files, folders and messages into zenity command lines and its exit code or
 * output into answers. The three path dialogs share one runner, which gives the chosen text, null
 * on cancel, or throws; those that allow several choices split that text at the separator.
 * Messages run separately and are read by the printed button label.
 */
import { isAbsolute, join } from 'node:path';
import type { Dateifilter } from '../schale.ts';
import { rufen } from '../system/rufen.ts';
import { alleDateien, type Dialogort, knopffolge, meldungstext, type Systemdialoge } from './dialogform.ts';

/** Stands in no path, so names may hold anything else, even line breaks. */
const TRENNER = '//';

/** File dialogs of GNOME and most other Linux desktops. */
export const zenity: Systemdialoge = {
  oeffnen: async ({ titel, filter, mehrere }, ort) => {
    const mehr = mehrere ? ['--multiple', `--separator=${TRENNER}`] : [];
    const pfade = await zeigen([`--title=${titel}`, ...filter.map(filterText), ...mehr], ort);
    // Absolute paths bring their own slash: "/a///b" splits at the first two of the three into
    // "/a" and "/b".
    return pfade?.split(TRENNER) ?? null;
  },
  sichern: ({ titel, vorschlag, filter }, ort) => {
    const pfad = isAbsolute(vorschlag) ? vorschlag : join(ort.ordner, vorschlag);
    return zeigen([`--title=${titel}`, '--save', `--filename=${pfad}`, ...filter.map(filterText)], ort);
  },
  ordner: async ({ titel = 'Ordner wählen' }, ort, mehrere) => {
    const mehr = mehrere ? ['--multiple', `--separator=${TRENNER}`] : [];
    const pfade = await zeigen([`--title=${titel}`, '--directory', ...mehr], ort);
    return mehrere ? (pfade?.split(TRENNER) ?? null) : pfade;
  },
  melden: async (meldung, erledigt) => {
    const knoepfe = knopffolge(meldung).map((knopf) => `--extra-button=${knopf}`);
    const worte = [
      `--title=${meldung.titel}`,
      '--no-markup',
      `--text=${meldungstext(meldung)}`,
      '--width=460',
    ];
    const { ausgabe } = await rufen('zenity', ['--question', '--switch', ...worte, ...knoepfe], {
      abbruch: erledigt,
    });
    // Output that matches no label, such as none at all, gives -1 and so counts as the cancel
    // button.
    const knopf = meldung.knoepfe.indexOf(ausgabe.trim());
    return knopf < 0 ? meldung.abbruch : knopf;
  },
};

async function zeigen(argumente: string[], { ordner, fenster, abbruch }: Dialogort): Promise<string | null> {
  // A save dialog brings its own start path; the others begin in the folder, which the closing
  // slash marks as one to open.
  const beginn = argumente.some((eintrag) => eintrag.startsWith('--filename='))
    ? []
    : [`--filename=${ordner}/`];
  const zu = fenster ? [`--attach=${fenster}`, '--modal'] : [];
  const alle = ['--file-selection', ...argumente, ...beginn, ...zu];
  const { code, ausgabe, fehler } = await rufen('zenity', alle, { abbruch });
  // Takes off just the one line break that ends the output, since a name may itself end in one.
  if (code === 0) return ausgabe.replace(/\n$/, '');
  if (code === 1) return null;
  throw new Error(`Der Dateidialog lässt sich nicht öffnen: ${fehler.trim()}`);
}

/** Endings count in upper and lower case. */
function filterText(filter: Dateifilter): string {
  // "mp3" becomes "*.[mM][pP]3"; digits stay as they are.
  const muster = (endung: string) =>
    `*.${endung.replace(/[a-z]/gi, (zeichen) => `[${zeichen.toLowerCase()}${zeichen.toUpperCase()}]`)}`;
  return `--file-filter=${filter.name} | ${alleDateien(filter) ? '*' : filter.endungen.map(muster).join(' ')}`;
}
