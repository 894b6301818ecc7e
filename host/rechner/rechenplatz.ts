import { abbrechbar } from '../../src/lib/abbrechbar.ts';
import type { Arbeit, Fortschritt } from '../../src/lib/arbeit.ts';
import type { Rechenantwort } from '../../src/lib/rechnen/auftrag.ts';
import { befristet } from '../auftraege/befristet.ts';
import { Rechenfehler } from './rechenfehler.ts';

/** The way to whoever computes. Both may fail when it has just gone; its end then answers the jobs. */
export interface Rechenleitung<A> {
  beauftragen(auftrag: A): void;
  abbrechen(id: string): void;
}

interface Offen {
  melden: (stand: Fortschritt) => void;
  fertig: (wert: unknown) => void;
  fehler: (grund: unknown) => void;
}

interface Abgesagt extends Offen {
  seit: number;
  antwort: Promise<unknown>;
}

/**
 * One compute window or one worker process, from its start to its end, with the jobs that it has been given.
 * The next one gets a record of its own, so that late news of this one can't touch it.
 */
export class Rechenplatz<A extends { id: string }> {
  bereit = false;

  /** Fulfils when jobs are taken. */
  readonly start: Promise<void>;

  private readonly offene = new Map<string, Offen>();
  /** Cancelled jobs that the place is still on its way out of. */
  private readonly abgesagte = new Map<string, Abgesagt>();
  private gestartet!: () => void;
  private gescheitert!: (grund: Rechenfehler) => void;
  private ende: Rechenfehler | null = null;

  /** `rueckwegMs` is the longest way out of a cancelled job. */
  constructor(
    private readonly leitung: Rechenleitung<A>,
    private readonly rueckwegMs: number,
  ) {
    this.start = new Promise((fertig, fehler) => {
      this.gestartet = fertig;
      this.gescheitert = fehler;
    });
    // Whoever has a job for this place hears of it.
    this.start.catch(() => {});
  }

  get offen(): number {
    return this.offene.size;
  }

  /**
   * Waits until the place has found its way out of cancelled jobs. False when one of them waits for ever, such as for a
   * graphics card: it would hold up the next one.
   */
  async frei(): Promise<boolean> {
    for (const { seit, antwort } of this.abgesagte.values()) {
      const rest = seit + this.rueckwegMs - performance.now();
      if (rest <= 0) return false;
      try {
        await befristet(Promise.allSettled([antwort]), rest, 'Kein Rückweg.');
      } catch {
        return false;
      }
    }
    return true;
  }

  istBereit(): void {
    this.bereit = this.ende === null;
    this.gestartet();
  }

  /** Hands a job on and waits for its answer. A cancel answers at once, while the place is still on its way out of it. */
  async rechnen(auftrag: A, { signal, melden }: Arbeit): Promise<unknown> {
    const { id } = auftrag;
    if (this.ende) throw this.ende;
    signal.throwIfAborted();
    const antwort = new Promise((fertig, fehler) => {
      this.offene.set(id, { melden, fertig, fehler });
    });
    this.leitung.beauftragen(auftrag);
    try {
      return await abbrechbar(antwort, signal);
    } finally {
      const offen = this.offene.get(id);
      this.offene.delete(id);
      if (signal.aborted && offen) {
        this.abgesagte.set(id, { ...offen, antwort, seit: performance.now() });
        this.leitung.abbrechen(id);
      }
    }
  }

  /** Tells whether anybody still waits for the job. */
  fortschritt(id: string, stand: Fortschritt): boolean {
    this.offene.get(id)?.melden(stand);
    return this.offene.has(id);
  }

  /** The answer to a job; after a cancel it only tells that the place is free. `unbekannt` stands in for a missing reason. */
  antwort(id: string, antwort: Rechenantwort, unbekannt: string): void {
    const auftrag = this.offene.get(id) ?? this.abgesagte.get(id);
    this.offene.delete(id);
    this.abgesagte.delete(id);
    if (antwort.ok) auftrag?.fertig(antwort.wert);
    else auftrag?.fehler(new Rechenfehler(antwort.fehler || unbekannt, antwort.abgebrochen));
  }

  /** Fails one job, with a reason that says more than the end that follows. */
  aufgeben(id: string, grund: Rechenfehler): void {
    this.offene.get(id)?.fehler(grund);
  }

  /** The place is gone: every job ends with this reason. Only the first counts. */
  verloren(satz: string): void {
    if (this.ende) return;
    this.ende = new Rechenfehler(satz, true);
    this.bereit = false;
    this.gescheitert(this.ende);
    for (const { fehler } of [...this.offene.values(), ...this.abgesagte.values()]) fehler(this.ende);
  }
}
