import { Abgebrochen, istAbbruch } from '../lib/abbruch.ts';
import type { Arbeit, Fortschritt } from '../lib/arbeit.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import { ALLE, type Rechenantwort, type Rechenauftrag } from '../lib/rechnen/auftrag.ts';
import {
  type Rechenargumente,
  type Rechenart,
  type Rechenwert,
  rechenarbeitLesen,
} from '../lib/rechnen/tabelle.ts';

/** The work of one kind of job. */
type Rechnen<A extends Rechenart> = (
  args: Rechenargumente<A>,
  hilfe: Arbeit,
) => Rechenwert<A> | Promise<Rechenwert<A>>;

/** For each kind a loader: a module comes with its first job and stays, and its models with it. */
export type Rechenarbeiten = { readonly [A in Rechenart]: () => Promise<Rechnen<A>> };

/** Runs jobs by their kind, side by side, and turns each outcome into its answer. */
export function auftragsdienst(
  arbeiten: Partial<Rechenarbeiten>,
  fortschritt: (id: string, stand: Fortschritt) => void,
) {
  const laufend = new Map<string, AbortController>();

  const rechnen = async <A extends Rechenart>(art: A, args: Rechenargumente<A>, hilfe: Arbeit) => {
    const laden = arbeiten[art];
    if (!laden) throw new Error(`Unbekannte Arbeit: ${art}`);
    const arbeit = await laden();
    hilfe.signal.throwIfAborted();
    const wert = await arbeit(args, hilfe);
    // What was stopped half-way must not pass for the whole.
    hilfe.signal.throwIfAborted();
    return wert;
  };

  return {
    /** Runs a job. `antworten` gets its answer, and a second one only when the first can't travel. */
    async annehmen(auftrag: Rechenauftrag, antworten: (antwort: Rechenantwort) => void): Promise<void> {
      const { id } = auftrag;
      const abbruch = new AbortController();
      const { signal } = abbruch;
      laufend.set(id, abbruch);
      try {
        const gelesen = rechenarbeitLesen(auftrag.art, auftrag.args);
        if (!gelesen.ok) throw new Error(gelesen.fehler);
        const { art, args } = gelesen.arbeit;
        const melden = (stand: Fortschritt) => {
          if (!signal.aborted) fortschritt(id, stand);
        };
        antworten({ ok: true, wert: await rechnen(art, args, { signal, melden }) });
      } catch (fehler) {
        antworten({ ok: false, abgebrochen: istAbbruch(fehler), fehler: fehlerworte(fehler) });
      } finally {
        laufend.delete(id);
      }
    },
    /** Cancels one job or `ALLE`; one that isn't here any more changes nothing. */
    abbrechen(id: string): void {
      const gemeint = id === ALLE ? [...laufend.values()] : [laufend.get(id)];
      for (const abbruch of gemeint) abbruch?.abort(new Abgebrochen());
    },
  };
}
