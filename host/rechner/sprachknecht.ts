import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { abbrechbar } from '../../src/lib/abbrechbar.ts';
import type { Arbeit, Fortschritt } from '../../src/lib/arbeit.ts';
import type { Platzzustand } from '../../src/lib/rechnen/auftrag.ts';
import type { Chatfrage, Rechenwert } from '../../src/lib/rechnen/tabelle.ts';
import { befristet } from '../auftraege/befristet.ts';
import type { AnKnecht, Modellort, Sprachauftrag, VomKnecht } from './knecht/nachricht.ts';
import { Rechenfehler } from './rechenfehler.ts';
import { Rechenplatz } from './rechenplatz.ts';
import { neueWache, satzBeiStille } from './stillewache.ts';

const START_MS = 30_000;
/** Longest way out of a cancelled question: about what another worker takes to load the model. */
const RUECKWEG_MS = 5000;
const NICHT_GESTARTET = 'Das Sprachmodell ist nicht gestartet.';
export const SPRACHE_ABGEBROCHEN = 'Das Sprachmodell wurde abgebrochen.';

/** The build puts the worker's script beside the host. */
const KIND = join(dirname(fileURLToPath(import.meta.url)), 'sprachknecht-kind.js');

interface Knecht {
  prozess: ChildProcess;
  platz: Rechenplatz<Sprachauftrag>;
  bereit: Promise<void>;
}

/**
 * Keeps the process that holds the local language model: too large for a page, and many times faster on its own.
 * It comes with the first question and stays, until it is stuck or the system takes it for its memory.
 */
export class Sprachknecht {
  private jetzt: Knecht | null = null;
  /** Questions wait here, not with the worker: behind a cancelled one that never ends they would be lost. */
  private reihe: Promise<unknown> = Promise.resolve();
  /** All whose questions are open: each sees the model load. */
  private readonly wartende = new Set<Arbeit>();
  private readonly wache = neueWache({ grenzeMs: Number(process.env.VELMO_STILLE_MS) || undefined });

  /** `quelle` gets a model ready before it is asked. */
  constructor(private readonly quelle: (modell: string, arbeit: Arbeit) => Promise<Modellort>) {}

  /** Puts a chat to the model that it names. */
  async rechnen(id: string, frage: Chatfrage, arbeit: Arbeit): Promise<Rechenwert<'kontexturteil'>> {
    const { signal } = arbeit;
    const quelle = await abbrechbar(this.quelle(frage.modell, arbeit), signal);
    const antwort = this.reihe.then(() => this.fragen({ id, ...quelle, ...frage }, signal));
    this.reihe = antwort.catch(() => {});
    this.wartende.add(arbeit);
    try {
      return await abbrechbar(antwort, signal);
    } finally {
      this.wartende.delete(arbeit);
    }
  }

  /** Ends the process at once. False when none runs. */
  abschiessen(): boolean {
    const { jetzt } = this;
    this.jetzt = null;
    this.wache.alleBeenden();
    jetzt?.platz.verloren(SPRACHE_ABGEBROCHEN);
    jetzt?.prozess.kill('SIGKILL');
    return jetzt !== null;
  }

  stand(): Platzzustand {
    const { platz, prozess } = this.jetzt ?? {};
    return {
      laeuft: Boolean(platz),
      bereit: platz?.bereit ?? false,
      offen: this.wartende.size,
      pid: prozess?.pid ?? 0,
    };
  }

  private async fragen(auftrag: Sprachauftrag, signal: AbortSignal): Promise<Rechenwert<'kontexturteil'>> {
    signal.throwIfAborted();
    const { platz, bereit } = await this.knecht();
    await abbrechbar(bereit, signal);
    signal.throwIfAborted();
    const { id } = auftrag;
    this.wache.start(id, (_id, ms) => {
      // First the reason, since the end of the process would only tell of a cancel.
      platz.aufgeben(id, new Rechenfehler(satzBeiStille(ms / 1000)));
      if (this.jetzt?.platz === platz) this.abschiessen();
    });
    const melden = (stand: Fortschritt) => {
      for (const wartender of this.wartende) wartender.melden(stand);
    };
    try {
      return (await platz.rechnen(auftrag, { signal, melden })) as Rechenwert<'kontexturteil'>;
    } finally {
      // A cancelled job stays watched until the worker has found its way out of it.
      if (!signal.aborted) this.wache.ende(id);
    }
  }

  /** The living worker, or a new one. */
  private async knecht(): Promise<Knecht> {
    const { jetzt } = this;
    if (jetzt && !(await jetzt.platz.frei()) && this.jetzt === jetzt) {
      const weg = once(jetzt.prozess, 'exit');
      this.abschiessen();
      // The next one needs its memory.
      await befristet(weg, START_MS, NICHT_GESTARTET);
    }
    this.jetzt ??= this.starten();
    return this.jetzt;
  }

  private starten(): Knecht {
    const prozess = fork(process.env.VELMO_KNECHT_DATEI || KIND, [], {
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
      execArgv: [],
    });
    const senden = (nachricht: AnKnecht) => {
      // When it has just gone, its end answers the job.
      if (prozess.connected) prozess.send(nachricht, () => {});
    };
    const platz = new Rechenplatz<Sprachauftrag>(
      {
        beauftragen: (auftrag) => senden({ t: 'auftrag', ...auftrag }),
        abbrechen: (id) => senden({ t: 'abbruch', id }),
      },
      RUECKWEG_MS,
    );
    prozess.on('message', (nachricht: VomKnecht | null) => {
      if (nachricht?.t === 'bereit') platz.istBereit();
      if (nachricht?.t === 'fortschritt') {
        const { id, text, prozent } = nachricht;
        // One that goes on with a cancelled job is stuck, however much it has to say.
        if (platz.fortschritt(id, { text, prozent })) this.wache.beruehren(id);
      }
      if (nachricht?.t === 'fertig') {
        this.wache.ende(nachricht.id);
        platz.antwort(nachricht.id, nachricht, 'Unbekannter Fehler im Sprachmodell');
      }
    });
    // Also a worker that is stuck must not outlive the program.
    const toeten = () => prozess.kill('SIGKILL');
    process.once('exit', toeten);
    const ende = (satz: string) => {
      process.off('exit', toeten);
      if (this.jetzt?.prozess === prozess) {
        this.jetzt = null;
        this.wache.alleBeenden();
      }
      platz.verloren(satz);
    };
    prozess.once('exit', (code, signal) => ende(grundFuerEnde(code, signal)));
    prozess.on('error', () => {
      if (prozess.pid === undefined) ende(NICHT_GESTARTET);
    });
    const bereit = befristet(platz.start, START_MS, NICHT_GESTARTET);
    // One that doesn't start would fail every later question as well.
    bereit.catch(() => {
      if (this.jetzt?.platz === platz) this.abschiessen();
    });
    return { prozess, platz, bereit };
  }
}

/** Why the process is gone, when nobody here has ended it. */
function grundFuerEnde(code: number | null, signal: string | null): string {
  const weiter = 'Die Analyse läuft ohne seine Stimme weiter.';
  if (signal === 'SIGKILL')
    return `Das Sprachmodell wurde vom Betriebssystem beendet — dafür war zu wenig Arbeitsspeicher frei. ${weiter}`;
  if (signal) return `Das Sprachmodell wurde beendet (${signal}). ${weiter}`;
  if (code === 0) return 'Das Sprachmodell wurde beendet.';
  return `Das Sprachmodell ist ausgestiegen (Code ${code}). ${weiter}`;
}
