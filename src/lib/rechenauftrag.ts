import type { Fortschritt } from './arbeit.ts';

/** One piece of model work, as the compute page gets it: its kind and plain data. */
export interface Rechenauftrag {
  id: string;
  art: string;
  args: Record<string, unknown>;
}

/** What the compute page or the worker answers to one job. */
export type Rechenantwort =
  { ok: true; wert?: unknown } | { ok: false; abgebrochen: boolean; fehler: string };

/** The same answer for whoever asked; work that fails is no failed request. */
export type Rechenergebnis = Rechenantwort & { id: string };

/** How far a job is; its id always travels beside it. */
export type Rechenfortschritt = Fortschritt;

/** What the work of a job gets beside its arguments. */
export interface Rechenhilfe {
  /** Tells how far it is. Throws once the job is cancelled, which ends the work at its next report. */
  melde: (stand: Rechenfortschritt) => void;
  /** True once the job is cancelled, for work that asks between its steps. */
  abbruch: () => boolean;
}

/** What can be said about one place that computes. */
export interface Platzzustand {
  laeuft: boolean;
  bereit: boolean;
  /** Jobs without an answer yet. */
  offen: number;
  /** Its process; 0 when there is none or the system doesn't tell. */
  pid: number;
}

/** The compute window, and beside it the worker of the language model. */
export interface RechnerZustand extends Platzzustand {
  sprache: Platzzustand;
}

/** Cancels every job at once. */
export const ALLE = 'alle';

/** A line of a chat with a language model. */
export interface Chatnachricht {
  role: 'system' | 'user' | 'assistant';
  content: string;
}
