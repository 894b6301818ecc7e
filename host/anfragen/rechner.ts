import type { RechnerZustand } from '../../src/lib/rechner/auftrag.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { alsDatensatz, alsText } from '../hub/eingang.ts';
import { type Antworten, melden } from '../hub/hub.ts';
import { Rechenfehler } from '../rechner/rechenfehler.ts';
import { Rechenwerk } from '../rechner/rechenwerk.ts';
import type { Programm } from '../start/programm.ts';

const NICHTS = { laeuft: false, bereit: false, offen: 0, pid: 0 };

/** Model work for the editor: started, watched, cancelled and ended. */
export function rechnerAnfragen({ schale, editor }: Programm): Partial<Antworten> {
  const rechenwerk = new Rechenwerk(schale);
  const stand = (): RechnerZustand => ({ ...rechenwerk.stand(), sprache: NICHTS });
  return {
    rechne: async (_von, art, args, wunsch) => {
      const id = alsText(wunsch) || rechenwerk.neueId();
      const auftrag = rechenwerk.rechne({ id, art: alsText(art), args: alsDatensatz(args) });
      try {
        const wert = await auftrag.ergebnis({
          melden: (fortschritt) => melden(editor(), 'aufRechenfortschritt', id, fortschritt),
        });
        return { ok: true, id, wert };
      } catch (fehler) {
        const abgebrochen = auftrag.stand === 'abgebrochen';
        // Work that fails is an answer; only a place that doesn't start fails the request.
        if (!abgebrochen && !(fehler instanceof Rechenfehler)) throw fehler;
        const gestoppt = fehler instanceof Rechenfehler ? fehler.abgebrochen : true;
        return { ok: false, id, abgebrochen: abgebrochen || gestoppt, fehler: fehlertext(fehler) };
      }
    },

    rechnerAbbrechen: (_von, id) => {
      rechenwerk.abbrechen(alsText(id));
      return true;
    },
    rechnerAbschiessen: () => rechenwerk.abschiessen(),
    rechnerStand: stand,
    rechnerStarten: async () => {
      await rechenwerk.fenster();
      return stand();
    },
  };
}
