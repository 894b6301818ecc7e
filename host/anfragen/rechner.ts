/*
 * Runs model work for the editor on one Rechenwerk that all requests share. A request is read and
 * checked, gets an id, becomes a job and is awaited; rechnerAbbrechen finds it again by that id.
 * The callback given to Sprachknecht fetches a model when needed and tells where the models lie.
 * Progress goes to the editor window, whoever asked.
 */
import { istModell } from '../../src/lib/modellbestand/dateien.ts';
import { rechenarbeitLesen } from '../../src/lib/rechnen/tabelle.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsText } from '../eingang.ts';
import { modellOrdner, readSettings } from '../einstellungen/einstellungen.ts';
import type { Programm } from '../programm.ts';
import { Rechenfehler } from '../rechner/rechenfehler.ts';
import { Rechenwerk } from '../rechner/rechenwerk.ts';
import { Sprachknecht } from '../rechner/sprachknecht.ts';
import { modellWunsch } from './modellwunsch.ts';

/** Model work for the editor: started, watched, cancelled and ended. */
export function rechnerAnfragen(programm: Programm): Partial<Antworten> {
  const { schale, editor } = programm;
  const knecht = new Sprachknecht(async (modell, { melden }) => {
    if (istModell(modell)) {
      // A question has little time. When it leaves, the download goes on, so that the next one finds the model.
      const geholt = await modellWunsch(programm, modell, 'wasm', { melden });
      // Thrown as a Rechenfehler so that rechne below turns a refused or failed download into an
      // answer instead of a failed request.
      if (!geholt.ok) throw new Rechenfehler(geholt.grund);
    }
    // Only an explicit false forbids the net; a setting that was never made allows it.
    return {
      ordner: await modellOrdner(schale.ordner),
      ausDemNetz: (await readSettings(schale.ordner)).modelleAusDemNetz !== false,
    };
  });
  const rechenwerk = new Rechenwerk(schale, knecht);
  return {
    rechne: async (_von, was, args, wunsch) => {
      const art = alsText(was);
      // A window that sends no id gets a new one, and each answer carries the id in use.
      const id = alsText(wunsch) || rechenwerk.neueId(art);
      const gelesen = rechenarbeitLesen(art, args ?? {});
      if (!gelesen.ok) return { ...gelesen, id, abgebrochen: false };
      const auftrag = rechenwerk.rechne({ ...gelesen.arbeit, id });
      try {
        const wert = await auftrag.ergebnis({
          melden: (fortschritt) => melden(editor(), 'aufRechenfortschritt', id, fortschritt),
        });
        return { ok: true, id, wert };
      } catch (fehler) {
        const abgebrochen = auftrag.stand === 'abgebrochen';
        // Work that fails is an answer; only a place that doesn't start fails the request.
        if (!abgebrochen && !(fehler instanceof Rechenfehler)) throw fehler;
        // Any error that isn't a Rechenfehler gets this far only if the job was cancelled, hence
        // the true.
        const gestoppt = fehler instanceof Rechenfehler ? fehler.abgebrochen : true;
        return { ok: false, id, abgebrochen: abgebrochen || gestoppt, fehler: fehlertext(fehler) };
      }
    },

    rechnerAbbrechen: (_von, id) => {
      rechenwerk.abbrechen(alsText(id));
      return true;
    },
    rechnerAbschiessen: () => rechenwerk.abschiessen(),
    rechnerStand: () => rechenwerk.stand(),
    rechnerStarten: async () => {
      // Waits for the window first, so the state returned is the one after the start.
      await rechenwerk.fenster();
      return rechenwerk.stand();
    },
  };
}
