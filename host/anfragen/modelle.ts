/*
 * Answers requests about the folder of the local models and fetches models into it. The folder is
 * looked up anew for each request, so a choice saved by modelleWaehlen counts from the next one
 * on. A fetch is handed to modellWunsch; what is added here is the way to cancel it, through a map
 * from the window's id to an abort function that modelleHolen and modelleHolenAbbrechen share.
 */
import type { Werk } from '../../src/lib/rechnen/tabelle.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsPfad, alsText } from '../eingang.ts';
import { modellOrdner, settingsSchreiben } from '../einstellungen/einstellungen.ts';
import { modellbestand, ordnerAdresse, schonDa } from '../modelle/bestand.ts';
import type { Programm } from '../programm.ts';
import { modellWunsch } from './modellwunsch.ts';

/**
 * Anything but 'webgpu' ends as 'wasm', also a missing value.
 */
const alsWerk = (wert: unknown): Werk => (wert === 'webgpu' ? 'webgpu' : 'wasm');

/** The folder of the local models, and what is fetched into it. */
export function modellAnfragen(programm: Programm): Partial<Antworten> {
  const { schale, editor } = programm;
  /** Fetches that somebody may want to cancel. */
  const wartende = new Map<string, () => void>();

  return {
    modellAdresse: async () => ordnerAdresse(await modellOrdner(schale.ordner)),
    modelleInfo: async () => modellbestand(await modellOrdner(schale.ordner)),

    modelleHolen: async (von, was, wunsch, werk) => {
      const modell = alsText(was);
      const id = alsText(wunsch);
      const weg = new AbortController();
      const gehen = () => weg.abort(new Error('Abgebrochen.'));
      // Without an id the fetch isn't entered, and only the closing or crash of its window can
      // cancel it.
      if (id) wartende.set(id, gehen);
      // Nobody is left who would cancel it.
      const abmelden = [von.auf('geschlossen', gehen), von.auf('absturz', gehen)];
      try {
        // Awaited so that the finally block runs after the fetch. A bare return would take the
        // entry and the listeners away at once, and nobody could cancel any more.
        return await modellWunsch(programm, modell, alsWerk(werk), {
          signal: weg.signal,
          // modellWunsch already reports to the editor window itself; without this check the
          // editor would hear each step twice.
          melden: (stand) => {
            if (von !== editor()) melden(von, 'onModellFortschritt', { modell, ...stand });
          },
        });
      } catch (fehler) {
        return { ok: false, geholt: 0, grund: `„${modell}" wurde nicht geholt: ${fehlertext(fehler)}` };
      } finally {
        wartende.delete(id);
        // The window may outlive many fetches, and each would otherwise leave two listeners on it.
        for (const ab of abmelden) ab();
      }
    },

    modelleHolenAbbrechen: (_von, id) => {
      // An id that is unknown or already finished does nothing, and the answer is still true.
      wartende.get(alsText(id))?.();
      return true;
    },

    modellDa: async (_von, modell, werk) =>
      schonDa(await modellOrdner(schale.ordner), alsText(modell), alsWerk(werk)),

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
