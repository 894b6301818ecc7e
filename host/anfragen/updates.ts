import { resolve } from 'node:path';
import { type Antworten, melden } from '../bruecke.ts';
import { alsPfad } from '../eingang.ts';
import { status, version } from '../fassung.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import { INSTALLATION } from '../updates/installation.ts';
import { standardOrdner, sucheImOrdner } from '../updates/suche.ts';
import { jetztEinspielen } from '../updates/vormerken.ts';

/** Endings of the update files that can be applied here. */
function endungen(): string[] {
  const { system, installiert } = INSTALLATION;
  if (system === 'darwin') return ['zip', 'dmg', 'json'];
  return [...(installiert ? [] : ['zip']), ...(system === 'win32' ? ['exe'] : []), 'json'];
}

/** Updates that lie on this computer. */
export function updateAnfragen(programm: Programm): Partial<Antworten> {
  const { schale, freigegeben } = programm;
  const orte = () => standardOrdner(schale.ordner);
  /** What the search found or the dialog gave. With any other path a window could have any program started. */
  const bekannt = new Set<string>();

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
      if (gewaehlt && !freigegeben.has(gewaehlt))
        throw new Error('Wähle diesen Ordner zuerst mit „Ordner durchsuchen…" aus.');
      for (const ort of gewaehlt ? [gewaehlt] : orte()) {
        const fund = await sucheImOrdner(ort, version());
        if (!fund) continue;
        bekannt.add(resolve(fund.pfad));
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
      bekannt.add(resolve(pfad));
      return pfad;
    },

    updateEinspielen: (von, pfad) =>
      alsErgebnis(() => {
        const datei = alsPfad(pfad);
        if (!bekannt.has(datei)) throw new Error('Wähle diese Datei zuerst mit „Datei wählen…" aus.');
        return jetztEinspielen(programm, datei, (text, prozent) =>
          melden(von, 'onUpdateFortschritt', { text, prozent }),
        );
      }),
  };
}
