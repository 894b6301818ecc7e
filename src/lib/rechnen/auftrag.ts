import type { Rechenarbeit } from './tabelle.ts';

/** One piece of model work on its way to whoever does it: its kind, and plain data that belong to that kind. */
export type Rechenauftrag = Rechenarbeit & { id: string };

/** What the compute page or the worker answers to one job. */
export type Rechenantwort =
  { ok: true; wert?: unknown } | { ok: false; abgebrochen: boolean; fehler: string };

/** The same answer for whoever asked; work that fails is no failed request. */
export type Rechenergebnis = Rechenantwort & { id: string };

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
