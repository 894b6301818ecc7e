/*
 * Finds update files on this computer, lets the user pick one and applies it. A path gets into the
 * map bekannt by a search or by the dialog, and updateEinspielen refuses any path that isn't in
 * it, so one of the two has to come first. The map also records which of them it was, and that
 * decides whether the user is asked before anything runs.
 */
import { resolve } from 'node:path';
import { ABGEBROCHEN } from '../../src/lib/updates/dateistand.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsPfad } from '../eingang.ts';
import { status, version } from '../fassung.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { INSTALLATION } from '../updates/installation.ts';
import { nurEigene, standardOrdner, sucheImOrdner } from '../updates/suche.ts';
import { jetztEinspielen } from '../updates/vormerken.ts';

/** Endings of the update files that can be applied here. */
function endungen(): string[] {
  const { system, installiert } = INSTALLATION;
  if (system === 'darwin') return ['zip', 'dmg', 'json'];
  // On Windows an installed program takes exe and json, and one that isn't installed takes zip,
  // exe and json. On Linux an installed one is left with json alone.
  return [...(installiert ? [] : ['zip']), ...(system === 'win32' ? ['exe'] : []), 'json'];
}

/** Updates that lie on this computer. */
export function updateAnfragen(programm: Programm): Partial<Antworten> {
  const { schale, freigegeben } = programm;
  const orte = () => standardOrdner(schale.ordner);
  /** What the search found or the dialog gave. With any other path a window could have any program started. */
  const bekannt = new Map<string, 'gefunden' | 'gewaehlt'>();

  /** Any page can put a file among the downloads, so what was only found runs no code before the user has said so. */
  async function darfLaufen(datei: string, von: Fenster): Promise<boolean> {
    if (bekannt.get(datei) === 'gewaehlt') return true;
    const antwort = await schale.melden(
      {
        art: 'frage',
        titel: 'Update einspielen?',
        text: 'Diese Datei lag schon auf deinem Rechner und nennt sich Update. Soll Velmo sie einspielen?',
        detail: `${datei}\n\nSag nur ja, wenn du sie selbst geladen hast und weißt, von wem sie ist.`,
        knoepfe: ['Einspielen', 'Nicht einspielen'],
        vorgabe: 1,
        abbruch: 1,
      },
      von,
    );
    // 0 is the place of 'Einspielen' among the buttons. Default and cancel are both 1, so pressing
    // Enter or closing the question means no.
    return antwort === 0;
  }

  return {
    updateInfo: () => ({
      version: version(),
      status: status(),
      installiert: INSTALLATION.installiert,
      system: INSTALLATION.system,
      ordner: orte(),
    }),

    updateSuchen: async (_von, ordner) => {
      const gewaehlt = ordner ? resolve(alsPfad(ordner)) : null;
      // Without this check a page could have any folder on the computer searched.
      if (gewaehlt && !freigegeben.has(gewaehlt))
        throw new Error('Wähle diesen Ordner zuerst mit „Ordner durchsuchen…" aus.');
      // Only the standard places are filtered by nurEigene; a folder the user picked is searched
      // as it is. The first find ends the search, so the order of the places decides.
      for (const ort of gewaehlt ? [gewaehlt] : await nurEigene(orte())) {
        const fund = await sucheImOrdner(ort, version());
        if (!fund) continue;
        // This overwrites an earlier entry: a file that was picked in the dialog and is later
        // found by a search is asked about again.
        bekannt.set(resolve(fund.pfad), 'gefunden');
        return fund;
      }
      return null;
    },

    updateWaehlen: async (von) => {
      const [pfad] =
        (await schale.dateiOeffnen(
          {
            titel: 'Update-Datei auswählen',
            ab: orte()[0]!,
            filter: [
              { name: 'Velmo Update', endungen: endungen() },
              { name: 'Alle Dateien', endungen: ['*'] },
            ],
          },
          von,
        )) ?? [];
      if (!pfad) return null;
      bekannt.set(resolve(pfad), 'gewaehlt');
      return pfad;
    },

    updateEinspielen: (von, pfad) =>
      alsErgebnis(async () => {
        const datei = alsPfad(pfad);
        if (!bekannt.has(datei)) throw new Error('Wähle diese Datei zuerst mit „Datei wählen…" aus.');
        // A no leaves as an error with the text ABGEBROCHEN, by which it can be told from a real
        // failure.
        if (!(await darfLaufen(datei, von))) throw new Error(ABGEBROCHEN);
        return jetztEinspielen(programm, datei, (text, prozent) =>
          melden(von, 'onUpdateFortschritt', { text, prozent }),
        );
      }),
  };
}
