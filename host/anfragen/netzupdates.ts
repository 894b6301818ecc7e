import { alsErgebnis } from '../hub/antwort.ts';
import { alsText } from '../hub/eingang.ts';
import { type Antworten, melden } from '../hub/hub.ts';
import type { Programm } from '../start/programm.ts';
import { onlineupdates } from '../updates/online.ts';

/** New versions from the net. */
export function netzupdateAnfragen(programm: Programm): Partial<Antworten> {
  const updates = onlineupdates(programm);

  return {
    ghPruefen: (_von, repository) => alsErgebnis(() => updates.pruefen(alsText(repository).trim())),
    ghLaden: (von) =>
      alsErgebnis(async () => {
        const { pfad, bytes } = await updates.laden('gh', (stand) => melden(von, 'onGhFortschritt', stand));
        return { weg: 'ersatz', pfad, bytes };
      }),
    ghAbbrechen: () => updates.abbrechen('gh'),

    cloudPruefen: (_von, adresse) => alsErgebnis(() => updates.manifestPruefen(alsText(adresse).trim())),
    cloudLaden: (von) =>
      alsErgebnis(async () => {
        const { pfad, bytes } = await updates.laden('cloud', (stand) =>
          melden(von, 'onCloudFortschritt', stand),
        );
        return { pfad, bytes };
      }),
    cloudAbbrechen: () => updates.abbrechen('cloud'),
  };
}
