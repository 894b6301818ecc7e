import { fileUrl } from '../../src/lib/medien/adresse.ts';
import { NICHT_GEWERBLICH } from '../../src/lib/modellbestand/dateien.ts';
import { ordnerGroesse } from '../dateien/ordnergroesse.ts';
import { modellOrdner, settingsSchreiben } from '../einstellungen/einstellungen.ts';
import { alsPfad, alsText } from '../hub/eingang.ts';
import { type Antworten, melden } from '../hub/hub.ts';
import { modellBereitstellen } from '../modelle/bereitstellen.ts';
import { modelleZaehlen, schonDa } from '../modelle/bestand.ts';
import type { Fenster } from '../schale/schale.ts';
import type { Programm } from '../start/programm.ts';

/** The folder of the local models, and what is fetched into it. */
export function modellAnfragen({ schale, editor }: Programm): Partial<Antworten> {
  /** Fetches that somebody may want to cancel. */
  const wartende = new Map<string, AbortController>();
  /** What the user has said since the start about models that aren't free for every use. */
  const zusagen = new Map<string, Promise<boolean>>();

  const nichtGewerblich = (modell: string, von: Fenster) => {
    const zusage =
      zusagen.get(modell) ??
      schale
        .melden(
          {
            art: 'frage',
            titel: 'Modell holen?',
            text: 'Dieses Modell darf nicht gewerblich benutzt werden.',
            detail: `Die Hersteller von „${modell}" geben es nur für nicht gewerbliche Zwecke frei. Für Videos, mit denen du Geld verdienst, brauchst du eine Lizenz von ihnen.`,
            knoepfe: ['Holen', 'Nicht holen'],
            vorgabe: 1,
            abbruch: 1,
          },
          editor() ?? von,
        )
        .then((knopf) => knopf === 0);
    zusagen.set(modell, zusage);
    return zusage;
  };

  return {
    modelleInfo: async () => {
      const ordner = await modellOrdner(schale.ordner);
      return {
        ordner,
        url: `${fileUrl(ordner).replace(/\/+$/, '')}/`,
        modelle: await modelleZaehlen(ordner),
        bytes: await ordnerGroesse(ordner, { tief: true }),
      };
    },

    modelleHolen: async (von, was, wunsch) => {
      const modell = alsText(was);
      const id = alsText(wunsch);
      const weg = new AbortController();
      if (id) wartende.set(id, weg);
      try {
        return await modellBereitstellen(
          schale.ordner,
          modell,
          {
            signal: weg.signal,
            melden: (stand) => {
              for (const fenster of new Set([von, editor()]))
                melden(fenster, 'onModellFortschritt', { modell, ...stand });
            },
          },
          NICHT_GEWERBLICH.has(modell) ? () => nichtGewerblich(modell, von) : undefined,
        );
      } catch {
        // Everything but a cancel has its own answer.
        return { ok: false, geholt: 0, grund: `„${modell}" wurde nicht geholt: abgebrochen.` };
      } finally {
        wartende.delete(id);
      }
    },

    modelleHolenAbbrechen: (_von, id) => {
      wartende.get(alsText(id))?.abort();
      return true;
    },

    modellDa: async (_von, modell) => schonDa(await modellOrdner(schale.ordner), alsText(modell)),

    modelleOeffnen: async () => {
      const ordner = await modellOrdner(schale.ordner);
      await schale.ordnerZeigen(ordner);
      return ordner;
    },

    modelleWaehlen: async (von) => {
      const ab = await modellOrdner(schale.ordner);
      const gewaehlt = await schale.ordnerWaehlen({ titel: 'Ordner mit den KI-Modellen wählen', ab }, von);
      if (!gewaehlt) return { canceled: true };
      const ordner = alsPfad(gewaehlt);
      await settingsSchreiben(schale.ordner, { modellOrdner: ordner });
      return { canceled: false, ordner };
    },
  };
}
