import { cpus } from 'node:os';
import { JOBARTEN, type Jobart, type PlanerZustand } from '../../src/lib/medien/typen.ts';

type Grenzen = Record<Jobart, number>;

interface Auftrag {
  art: Jobart;
  schluessel: string;
  fn: () => unknown;
  erfuellen: (wert: unknown) => void;
  ablehnen: (fehler: unknown) => void;
}

/** Makes a planner for a machine with that many processors; the host has exactly one. */
export function erstellePlaner(prozessoren: number) {
  const kerne = Math.max(2, prozessoren);
  const GRENZEN: Readonly<Grenzen> = {
    klein: Math.min(6, kerne),
    neben: 3,
    gross: Math.max(1, Math.min(3, Math.floor(kerne / 4))),
  };
  const GRENZEN_WIEDERGABE: Readonly<Grenzen> = { klein: GRENZEN.klein, neben: 1, gross: 0 };
  const GESAMT = Math.max(3, kerne - 1);

  const laufend: Grenzen = { klein: 0, neben: 0, gross: 0 };
  const wartend: Record<Jobart, Auftrag[]> = { klein: [], neben: [], gross: [] };
  const offen = new Map<string, Promise<unknown>>();
  let gesamtAktiv = 0;
  let spielt = false;
  let rueckt = false;

  /** Class limits in force now. */
  const grenzen = () => (spielt ? GRENZEN_WIEDERGABE : GRENZEN);

  function beenden(auftrag: Auftrag): void {
    laufend[auftrag.art] -= 1;
    gesamtAktiv -= 1;
    if (auftrag.schluessel) offen.delete(auftrag.schluessel);
    nachruecken();
  }

  function starten(auftrag: Auftrag): void {
    laufend[auftrag.art] += 1;
    gesamtAktiv += 1;
    let ergebnis: unknown;
    try {
      ergebnis = auftrag.fn();
    } catch (fehler) {
      beenden(auftrag);
      auftrag.ablehnen(fehler);
      return;
    }
    // The slot and the key are free before any caller hears of the end.
    Promise.resolve(ergebnis).then(
      (wert) => {
        beenden(auftrag);
        auftrag.erfuellen(wert);
      },
      (fehler) => {
        beenden(auftrag);
        auftrag.ablehnen(fehler);
      },
    );
  }

  /** Starts waiting work, most urgent class first, until none of it has room. */
  function nachruecken(): void {
    // A job that fails or plans further work while it is being started comes back here; the loop
    // that started it goes on from the head anyway.
    if (rueckt) return;
    rueckt = true;
    try {
      while (gesamtAktiv < GESAMT) {
        const art = JOBARTEN.find((a) => wartend[a].length > 0 && laufend[a] < grenzen()[a]);
        const auftrag = art && wartend[art].shift();
        if (!auftrag) break;
        starten(auftrag);
      }
    } finally {
      rueckt = false;
    }
  }

  /**
   * Runs a job as soon as its class has room. Requests with an open key share its one run and result.
   * Never await a job of a class inside another job of that class: on small machines it has one slot.
   */
  function plane<T>(art: Jobart, schluessel: string | null, fn: () => T | Promise<T>): Promise<T> {
    const geteilt = schluessel ? offen.get(schluessel) : undefined;
    if (geteilt) return geteilt as Promise<T>;
    const klasse = JOBARTEN.includes(art) ? art : 'neben';
    const versprechen = new Promise<T>((erfuellen, ablehnen) => {
      wartend[klasse].push({
        art: klasse,
        schluessel: schluessel ?? '',
        fn,
        erfuellen: erfuellen as (wert: unknown) => void,
        ablehnen,
      });
    });
    if (schluessel) offen.set(schluessel, versprechen);
    nachruecken();
    return versprechen;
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
      wartend: JOBARTEN.reduce((summe, art) => summe + wartend[art].length, 0),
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
