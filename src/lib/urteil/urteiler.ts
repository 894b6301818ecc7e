import type { Chatnachricht } from '../rechnen/tabelle.ts';
import { mitFrist } from './frist.ts';
import type { Richter } from './richter.ts';

/** Longest wait for one answer. */
export const URTEIL_JE_STELLE_MS = 12_000;
/** For the first one, which loads the model. */
export const URTEIL_ERSTE_MS = 240_000;
/** For all answers of a run after the first. */
export const URTEIL_JE_LAUF_MS = 90_000;

/** Time that several judges of one run share. */
export interface Urteilskonto {
  verbraucht: number;
  /** False once the run has loaded its model. */
  ersteNoch: boolean;
}

export interface Urteilsoptionen {
  jeStelle?: number;
  jeLauf?: number;
  jeErste?: number;
  gemeinsam?: Urteilskonto;
  /** False trusts the model without a proof. */
  eichen?: boolean;
  /** Cancels the question in flight. */
  absagen?: () => unknown;
}

export interface Urteilsstand {
  beantwortet: number;
  verfallen: number;
  abgebrochen: boolean;
  geeicht: boolean | null;
  eichtreffer: number | null;
}

/** Asks the model. What is no text counts as its JSON. */
export type Rufen = (nachrichten: Chatnachricht[], istAbgelaufen: () => boolean) => unknown;

export interface Urteiler<V> {
  /** The verdict on a passage or a pair of them; null when there is none to be trusted. */
  urteil(a: string, b?: string): Promise<V | null>;
  stand(): Urteilsstand;
  /** What the user should know about the model's part; empty when it had none. */
  hinweis(): string;
  aufhoeren(): void;
}

const OHNE_STIMME = 'die Kontextanalyse lief mit den gemessenen Werten allein.';

/**
 * A judge for one run of an analysis. It proves the model on clear cases first, and falls silent for good when the
 * model fails them, an error comes or the time is over: the analysis never waits for it and never fails with it.
 */
export function sprachUrteilerBauen<V>(
  rufen: Rufen,
  optionen: Urteilsoptionen,
  richter: Richter<V>,
): Urteiler<V> {
  const { jeStelle = URTEIL_JE_STELLE_MS, jeLauf = URTEIL_JE_LAUF_MS, eichen = true, absagen } = optionen;
  const jeErste = optionen.jeErste ?? optionen.jeStelle ?? URTEIL_ERSTE_MS;
  const konto = optionen.gemeinsam ?? { verbraucht: 0, ersteNoch: true };
  const stand: Urteilsstand = {
    beantwortet: 0,
    verfallen: 0,
    abgebrochen: false,
    geeicht: null,
    eichtreffer: null,
  };
  let ersteFrage = true;
  let fehlertext = '';
  let ohneAntwort = false;

  const fragen = async (a: string, b: string): Promise<string | null> => {
    if (stand.abgebrochen) return null;
    const erste = ersteFrage && konto.ersteNoch;
    ersteFrage = false;
    if (erste) konto.ersteNoch = false;
    const { wert, abgelaufen, ms, fehler } = await mitFrist(
      (istAbgelaufen) => rufen(richter.bauen(a, b), istAbgelaufen),
      erste ? jeErste : jeStelle,
      absagen,
    );
    if (!erste) konto.verbraucht += ms;
    // Stopped meanwhile: the late answer changes nothing.
    if (stand.abgebrochen) return null;
    if (abgelaufen || fehler !== null) {
      stand.abgebrochen = true;
      fehlertext = fehler ?? '';
      return null;
    }
    return typeof wert === 'string' ? wert : (JSON.stringify(wert) ?? '');
  };

  const eichprobe = async (): Promise<boolean> => {
    const { eichfaelle, lesen, gleich, noetig } = richter;
    if (!eichen) {
      stand.eichtreffer = eichfaelle.length;
      return true;
    }
    stand.eichtreffer = 0;
    for (const { a, b, soll } of eichfaelle) {
      const antwort = await fragen(a, b);
      if (antwort === null) {
        ohneAntwort = true;
        return false;
      }
      const urteil = lesen(antwort);
      if (urteil !== null && gleich(urteil, soll)) stand.eichtreffer++;
    }
    return stand.eichtreffer >= noetig;
  };

  const urteilen = async (a: string, b: string): Promise<V | null> => {
    if (stand.abgebrochen) return null;
    if (konto.verbraucht >= jeLauf) {
      stand.abgebrochen = true;
      return null;
    }
    stand.geeicht ??= await eichprobe();
    if (!stand.geeicht) return null;
    const antwort = await fragen(a, b);
    return antwort === null ? null : richter.lesen(antwort);
  };

  return {
    async urteil(a, b = '') {
      const urteil = await urteilen(a, b);
      if (urteil === null) stand.verfallen++;
      else stand.beantwortet++;
      return urteil;
    },
    stand: () => ({ ...stand }),
    hinweis() {
      const { beantwortet, verfallen, abgebrochen, geeicht, eichtreffer } = stand;
      const alle = beantwortet + verfallen;
      const nichtDran = `Das Sprachmodell kam nicht zum Zug: ${fehlertext}`;
      if (geeicht === false && ohneAntwort)
        return fehlertext
          ? nichtDran
          : `Das Sprachmodell hat die Eichprobe nicht beantwortet — es war innerhalb der eingeräumten Zeit nicht bereit. Seine Stimme fehlt; ${OHNE_STIMME}`;
      if (geeicht === false)
        return `Das Sprachmodell hat die Eichprobe „${richter.name}" nicht bestanden (${eichtreffer} von ${richter.eichfaelle.length} klaren Fällen richtig). Seine Stimme wurde verworfen; ${OHNE_STIMME}`;
      if (alle === 0) return '';
      if (verfallen === 0) return `Das Sprachmodell hat alle ${beantwortet} Stellen beurteilt.`;
      if (beantwortet === 0)
        return fehlertext
          ? nichtDran
          : `Das Sprachmodell hat zu keiner Stelle geantwortet. Die${OHNE_STIMME.slice(3)}`;
      const teil = `Das Sprachmodell hat ${beantwortet} von ${alle} Stellen beurteilt`;
      return abgebrochen
        ? `${teil} — danach war das Zeitlimit erreicht. Auf einem schnelleren oder weniger beschäftigten Rechner kämen mehr Stellen durch, und der Plan kann dann anders ausfallen.`
        : `${teil}.`;
    },
    aufhoeren() {
      stand.abgebrochen = true;
      void Promise.resolve(absagen?.()).catch(() => {});
    },
  };
}
