import { Abgebrochen, istAbbruch } from '../lib/abbruch.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import {
  ALLE,
  type Rechenantwort,
  type Rechenauftrag,
  type Rechenfortschritt,
  type Rechenhilfe,
} from '../lib/rechenauftrag.ts';

/** The work of one kind of job. */
export type Rechenarbeit = (args: Record<string, unknown>, hilfe: Rechenhilfe) => unknown;

/** For each kind a loader: a module comes with its first job and stays, and its models with it. */
export type Rechenarbeiten = Readonly<Record<string, () => Promise<Rechenarbeit>>>;

/** Runs jobs by their kind, side by side, and turns each outcome into its answer. */
export function auftragsdienst(
  arbeiten: Rechenarbeiten,
  fortschritt: (id: string, stand: Rechenfortschritt) => void,
) {
  const marken = new Map<string, { abgebrochen: boolean }>();

  const rechnen = async ({ id, art, args }: Rechenauftrag, marke: { abgebrochen: boolean }) => {
    const pruefen = () => {
      if (marke.abgebrochen) throw new Abgebrochen();
    };
    const laden = Object.hasOwn(arbeiten, art) ? arbeiten[art] : undefined;
    if (!laden) throw new Error(`Unbekannte Arbeit: ${art}`);
    const arbeit = await laden();
    pruefen();
    const wert = await arbeit(args, {
      melde: (stand) => {
        pruefen();
        fortschritt(id, stand);
      },
      abbruch: () => marke.abgebrochen,
    });
    // What was stopped half-way must not pass for the whole.
    pruefen();
    return wert;
  };

  return {
    /** Runs a job. `antworten` gets its answer, and a second one only when the first can't travel. */
    async annehmen(auftrag: Rechenauftrag, antworten: (antwort: Rechenantwort) => void): Promise<void> {
      const marke = { abgebrochen: false };
      marken.set(auftrag.id, marke);
      try {
        antworten({ ok: true, wert: await rechnen(auftrag, marke) });
      } catch (fehler) {
        antworten({ ok: false, abgebrochen: istAbbruch(fehler), fehler: fehlerworte(fehler) });
      } finally {
        marken.delete(auftrag.id);
      }
    },
    /** Marks one job or `ALLE`; one that isn't here any more changes nothing. */
    abbrechen(id: string): void {
      const gemeint = id === ALLE ? [...marken.values()] : [marken.get(id)];
      for (const marke of gemeint) if (marke) marke.abgebrochen = true;
    },
  };
}
