import { cpus } from 'node:os';
import type { Arbeit, Wunsch } from '../../src/lib/arbeit.ts';
import { JOBARTEN, type Jobart, type PlanerZustand } from '../../src/lib/medien/typen.ts';
import { Auftrag } from '../auftraege/auftrag.ts';

type Grenzen = Record<Jobart, number>;
/** Makes a planner for a machine with that many processors; the host has exactly one. */
export function erstellePlaner(prozessoren: number) {
  const kerne = Math.max(2, prozessoren);
  const gross = Math.max(1, Math.min(3, Math.floor(kerne / 4)));
  const GRENZEN: Readonly<Grenzen> = { klein: Math.min(6, kerne), neben: 3, gross, lang: gross };
  const GRENZEN_WIEDERGABE: Readonly<Grenzen> = { klein: GRENZEN.klein, neben: 1, gross: 0, lang: 0 };
  const GESAMT = Math.max(3, kerne - 1);

  const laufend: Grenzen = { klein: 0, neben: 0, gross: 0, lang: 0 };
  const wartend: Record<Jobart, Set<{ beginnen(): Promise<void> }>> = {
    klein: new Set(),
    neben: new Set(),
    gross: new Set(),
    lang: new Set(),
  };
  /** The job that waits or runs for each key. */
  const offen = new Map<string | null, unknown>();
  let gesamtAktiv = 0;
  let spielt = false;
  let rueckt = false;

  /** Class limits in force now. */
  const grenzen = () => (spielt ? GRENZEN_WIEDERGABE : GRENZEN);

  /** Starts waiting work, most urgent class first, until none of it has room. */
  function nachruecken(): void {
    // A job that fails or plans further work while it is being started comes back here; the loop
    // that started it goes on from the head anyway.
    if (rueckt) return;
    rueckt = true;
    try {
      while (gesamtAktiv < GESAMT) {
        const art = JOBARTEN.find((a) => wartend[a].size > 0 && laufend[a] < grenzen()[a]);
        const [auftrag] = art ? wartend[art] : [];
        if (!art || !auftrag) break;
        wartend[art].delete(auftrag);
        laufend[art] += 1;
        gesamtAktiv += 1;
        void auftrag.beginnen();
      }
    } finally {
      rueckt = false;
    }
  }

  /**
   * Runs a job as soon as its class has room. Requests with an open key share its one run and result; it ends,
   * or never begins, when all of them have left. Never await a job of a class inside another job of that
   * class: on small machines it has one slot.
   */
  function plane<T, S = never>(
    art: Jobart,
    schluessel: string | null,
    fn: (arbeit: Arbeit<S>) => T | Promise<T>,
    wunsch?: Wunsch<S>,
  ): Promise<T> {
    const gleicher = offen.get(schluessel) as Auftrag<T, S> | undefined;
    if (gleicher && !gleicher.signal.aborted) return gleicher.ergebnis(wunsch);

    const klasse = JOBARTEN.includes(art) ? art : 'neben';
    const auftrag = new Auftrag<T, S>(async (arbeit) => {
      try {
        // The same work was cancelled just now and still tidies up.
        if (gleicher) await gleicher.ergebnis().catch(() => {});
        return await fn(arbeit);
      } finally {
        // The slot and the key are free before any caller hears of the end.
        laufend[klasse] -= 1;
        gesamtAktiv -= 1;
        schluesselFrei();
        nachruecken();
      }
    });
    const schluesselFrei = () => {
      if (offen.get(schluessel) === auftrag) offen.delete(schluessel);
    };
    auftrag.signal.addEventListener('abort', () => {
      if (wartend[klasse].delete(auftrag)) schluesselFrei();
    });
    wartend[klasse].add(auftrag);
    if (schluessel) offen.set(schluessel, auftrag);
    const ergebnis = auftrag.ergebnis(wunsch);
    nachruecken();
    return ergebnis;
  }

  /** Tells the planner whether the editor plays; while it does, no new long work starts. */
  function wiedergabe(an: boolean): boolean {
    spielt = Boolean(an);
    nachruecken();
    return spielt;
  }

  /** What runs and waits right now. */
  function stand(): PlanerZustand {
    return {
      laufend: { ...laufend },
      gesamtAktiv,
      wartend: JOBARTEN.reduce((summe, art) => summe + wartend[art].size, 0),
      grenzen: { ...grenzen(), gesamt: GESAMT },
      wiedergabe: spielt,
    };
  }

  /** How many single-threaded programs a running job may start at once without crowding out the others. */
  function anteil(): number {
    return spielt ? 1 : Math.max(1, Math.floor(kerne / Math.max(1, gesamtAktiv)));
  }

  return { plane, wiedergabe, stand, grenzen, anteil, GRENZEN, GRENZEN_WIEDERGABE, GESAMT };
}

/** The host's one queue for background runs. */
export const { plane, wiedergabe, stand, anteil } = erstellePlaner(cpus().length || 4);
