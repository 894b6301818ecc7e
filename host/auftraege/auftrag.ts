import type { Arbeit, Wunsch } from '../../src/lib/arbeit.ts';

/** Where a job stands. Only a waiting and a running one can still change. */
export type Auftragsstand = 'wartet' | 'laeuft' | 'fertig' | 'fehler' | 'abgebrochen';

/** Jobs that wait or run. */
const offene = new Set<{ abbrechen(grund: unknown): boolean; ergebnis(): Promise<unknown> }>();
let schluss: Error | null = null;

/** Whether the end of the program cancels what is open, not the user. */
export const programmEndet = (): boolean => schluss !== null;

/** Cancels every job, waits until each has tidied up, and lets none begin any more: the program is about to end. */
export async function auftraegeBeenden(): Promise<void> {
  schluss = new Error('Velmo wird beendet.');
  const enden = [...offene].map((auftrag) => {
    auftrag.abbrechen(schluss);
    return auftrag.ergebnis();
  });
  await Promise.allSettled(enden);
}

/**
 * One long job from the wish to its end. Several may wait for its result; when all of them have left, or
 * somebody cancels it, the work's signal aborts.
 */
export class Auftrag<T, S = never> {
  /** Starts work that needs no place in a queue. */
  static sofort<T, S = never>(tun: (arbeit: Arbeit<S>) => T | Promise<T>): Auftrag<T, S> {
    const auftrag = new Auftrag(tun);
    void auftrag.beginnen();
    return auftrag;
  }

  private readonly abbruch = new AbortController();
  private readonly wartende = new Set<Pick<Wunsch<S>, 'melden'>>();
  private readonly ende: Promise<T>;
  private erfuellen!: (wert: T) => void;
  private ablehnen!: (grund: unknown) => void;
  private zustand: Auftragsstand = 'wartet';
  private letzter: { stand: S } | null = null;

  constructor(private tun: ((arbeit: Arbeit<S>) => T | Promise<T>) | null) {
    this.ende = new Promise((erfuellen, ablehnen) => {
      this.erfuellen = erfuellen;
      this.ablehnen = ablehnen;
    });
    // Whoever wants to hear of a failure asks for the result.
    this.ende.catch(() => {});
    offene.add(this);
    if (schluss) this.abbrechen(schluss);
  }

  get stand(): Auftragsstand {
    return this.zustand;
  }

  get signal(): AbortSignal {
    return this.abbruch.signal;
  }

  /** Does the work, unless it was cancelled before. Fulfils when it is over, also after a failure. */
  async beginnen(): Promise<void> {
    const { tun, signal } = this;
    if (this.zustand !== 'wartet' || !tun) return;
    this.zustand = 'laeuft';
    // What the work holds, such as a whole project, goes with it.
    this.tun = null;
    try {
      const wert = await tun({ signal, melden: (stand) => this.melden(stand) });
      this.abschliessen('fertig');
      this.erfuellen(wert);
    } catch (fehler) {
      // However the work fails once it is cancelled, the cancel is the reason.
      this.abschliessen(signal.aborted ? 'abgebrochen' : 'fehler');
      this.ablehnen(signal.aborted ? signal.reason : fehler);
    }
  }

  /**
   * The result, for one more who wants it. Who leaves gets the reason of the own signal; the last one gets
   * it only once the work has tidied up.
   */
  ergebnis({ signal, melden }: Wunsch<S> = {}): Promise<T> {
    return new Promise((erfuellen, ablehnen) => {
      const wer = { melden };
      const gehen = () => {
        this.wartende.delete(wer);
        if (this.wartende.size === 0) this.abbrechen(signal?.reason);
        else ablehnen(signal?.reason);
      };
      this.wartende.add(wer);
      this.ende.then(erfuellen, ablehnen).finally(() => signal?.removeEventListener('abort', gehen));
      if (this.letzter) melden?.(this.letzter.stand);
      if (signal?.aborted) gehen();
      else signal?.addEventListener('abort', gehen);
    });
  }

  /** Ends the work for everybody who waits. False when it is over already. */
  abbrechen(grund: unknown = new Error('abgebrochen')): boolean {
    if (!offene.has(this)) return false;
    const { zustand } = this;
    if (zustand === 'wartet') this.abschliessen('abgebrochen');
    this.abbruch.abort(grund);
    if (zustand === 'wartet') this.ablehnen(grund);
    return true;
  }

  private abschliessen(stand: Auftragsstand): void {
    this.zustand = stand;
    this.tun = null;
    offene.delete(this);
  }

  private melden(stand: S): void {
    if (this.signal.aborted) return;
    this.letzter = { stand };
    for (const { melden } of this.wartende) {
      try {
        melden?.(stand);
      } catch {
        // A window that has gone must not end the work of the others.
      }
    }
  }
}
