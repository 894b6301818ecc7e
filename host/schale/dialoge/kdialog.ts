import { isAbsolute, join } from 'node:path';
import type { Dateifilter } from '../schale.ts';
import { rufen } from '../system/rufen.ts';
import { alleDateien, type Dateidialoge, type Dialogort } from './dialogform.ts';

/** File dialogs of KDE. */
export const kdialog: Dateidialoge = {
  oeffnen: async ({ titel, filter, mehrere }, ort) => {
    const mehr = mehrere ? ['--multiple', '--separate-output'] : [];
    const pfade = await zeigen(
      [...mehr, '--title', titel, '--getopenfilename', ort.ordner, muster(filter)],
      ort,
    );
    return pfade?.split('\n') ?? null;
  },
  sichern: ({ titel, vorschlag, filter }, ort) => {
    const pfad = isAbsolute(vorschlag) ? vorschlag : join(ort.ordner, vorschlag);
    return zeigen(['--title', titel, '--getsavefilename', pfad, muster(filter)], ort);
  },
  ordner: ({ titel = 'Ordner wählen' }, ort) =>
    zeigen(['--title', titel, '--getexistingdirectory', ort.ordner], ort),
};

async function zeigen(argumente: string[], { fenster, abbruch }: Dialogort): Promise<string | null> {
  const zu = fenster ? ['--attach', String(fenster)] : [];
  const { code, ausgabe, fehler } = await rufen('kdialog', [...zu, ...argumente], { abbruch });
  if (code === 0) return ausgabe.replace(/\n$/, '');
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
