import { abbrechbar } from '../../src/lib/abbrechbar.ts';
import type { Arbeit, Fortschritt } from '../../src/lib/arbeit.ts';
import { ALLE, type Rechenauftrag, type RechnerZustand } from '../../src/lib/rechnen/auftrag.ts';
import type { Rechenart } from '../../src/lib/rechnen/tabelle.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { befristet } from '../auftraege/befristet.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { Rechenfehler } from './rechenfehler.ts';
import { ABGEBROCHEN, rechenfensterOeffnen } from './rechenfenster.ts';
import type { Rechenplatz } from './rechenplatz.ts';
import { SPRACHE_ABGEBROCHEN, type Sprachknecht } from './sprachknecht.ts';

const START_MS = 60_000;
const NICHT_GESTARTET = 'Der Rechenprozess ist nicht gestartet.';

/** The kind of job that the language model answers; every other one is the compute page's. */
const URTEIL = 'kontexturteil' satisfies Rechenart;

interface Offen {
  fenster: Fenster;
  platz: Rechenplatz<Rechenauftrag>;
}

/**
 * Runs model work away from the editor's page, in an invisible window that comes with the first job and stays with
 * its loaded models. When it dies, the next job gets a new one. The language model has a process of its own; who asks
 * needn't know where a job runs.
 */
export class Rechenwerk {
  private readonly auftraege = new Map<string, { laufend: Auftrag<unknown, Fortschritt>; art: Rechenart }>();
  private oeffnet: Promise<Offen> | null = null;
  private jetzt: Offen | null = null;
  private nummer = 0;

  constructor(
    private readonly schale: Schale,
    private readonly knecht: Sprachknecht,
  ) {}

  neueId(art: string): string {
    return `${art === URTEIL ? 's' : 'r'}${++this.nummer}-${Date.now().toString(36)}`;
  }

  /** Starts a job. Its id must differ from those of all open jobs. */
  rechne(auftrag: Rechenauftrag): Auftrag<unknown, Fortschritt> {
    const { id, art } = auftrag;
    if (this.auftraege.has(id)) throw new Error(`Den Auftrag „${id}" gibt es schon.`);
    const laufend = Auftrag.sofort((arbeit: Arbeit) =>
      auftrag.art === URTEIL
        ? this.knecht.rechnen(id, auftrag.args, arbeit)
        : this.imFenster(auftrag, arbeit),
    );
    this.auftraege.set(id, { laufend, art });
    const weg = () => this.auftraege.delete(id);
    laufend.ergebnis().then(weg, weg);
    return laufend;
  }

  /** Cancels one job or `ALLE`, also those that still wait; the window and its models stay. */
  abbrechen(id: string): void {
    const gemeint = id === ALLE ? [...this.auftraege.values()] : [this.auftraege.get(id)];
    for (const offen of gemeint) {
      const absage = offen?.art === URTEIL ? SPRACHE_ABGEBROCHEN : ABGEBROCHEN;
      offen?.laufend.abbrechen(new Rechenfehler(absage, true));
    }
  }

  /** Ends everything at once. False when nothing ran. */
  abschiessen(): boolean {
    // Also what hasn't reached its place yet.
    this.abbrechen(ALLE);
    const knechtLief = this.knecht.abschiessen();
    return this.fensterAbschiessen() || knechtLief;
  }

  stand(): RechnerZustand {
    const platz = this.jetzt?.platz;
    return {
      laeuft: Boolean(platz),
      bereit: platz?.bereit ?? false,
      // Also what waits for a page that is still on its way out of a cancelled job.
      offen: [...this.auftraege.values()].filter(({ art }) => art !== URTEIL).length,
      // The browser doesn't tell which of its processes a page has.
      pid: 0,
      sprache: this.knecht.stand(),
    };
  }

  /** The living window, or a new one; it takes jobs. */
  fenster(): Promise<Offen> {
    this.oeffnet ??= this.oeffnen();
    return this.oeffnet;
  }

  private async imFenster(auftrag: Rechenauftrag, arbeit: Arbeit): Promise<unknown> {
    const { signal } = arbeit;
    if (this.jetzt) await abbrechbar(this.freimachen(this.jetzt), signal);
    signal.throwIfAborted();
    const { platz } = await abbrechbar(this.fenster(), signal);
    return platz.rechnen(auftrag, arbeit);
  }

  /** Ends a page that never finds its way out of a cancelled job, and would hold up the next one. */
  private async freimachen(offen: Offen): Promise<void> {
    const { platz, fenster } = offen;
    if (platz.offen > 0) return;
    const frei = !fenster.haengt && (await platz.frei());
    if (!frei && this.jetzt === offen) this.fensterAbschiessen();
  }

  private oeffnen(): Promise<Offen> {
    const kommt = rechenfensterOeffnen(this.schale);
    const weg = () => {
      if (this.oeffnet === oeffnet) this.vergessen();
    };
    const bereit = kommt.then(async (offen) => {
      offen.fenster.auf('absturz', weg);
      offen.fenster.auf('geschlossen', weg);
      if (!offen.fenster.steht) weg();
      else if (this.oeffnet === oeffnet) this.jetzt = offen;
      // It was killed while it was still on its way.
      else offen.platz.verloren(ABGEBROCHEN);
      await offen.platz.start;
      return offen;
    });
    const oeffnet = befristet(bereit, START_MS, NICHT_GESTARTET).catch((fehler) => {
      weg();
      // One that has come, or still comes, is of no use any more.
      kommt.then(({ fenster }) => fenster.abschiessen()).catch(() => {});
      throw fehler instanceof Rechenfehler ? fehler : new Error(NICHT_GESTARTET, { cause: fehler });
    });
    return oeffnet;
  }

  private fensterAbschiessen(): boolean {
    const { oeffnet, jetzt } = this;
    this.vergessen();
    // Before the window's own end, which would tell of a crash.
    jetzt?.platz.verloren(ABGEBROCHEN);
    oeffnet?.then(({ fenster }) => fenster.abschiessen()).catch(() => {});
    return oeffnet !== null;
  }

  private vergessen(): void {
    this.oeffnet = null;
    this.jetzt = null;
  }
}
