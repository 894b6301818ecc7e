import type { Rechenantwort } from '../../../src/lib/rechnen/auftrag.ts';
import type { Chatfrage } from '../../../src/lib/rechnen/tabelle.ts';

/** Where models come from. */
export interface Modellort {
  ordner: string;
  /** Whether what the folder lacks may be fetched. */
  ausDemNetz: boolean;
}

/** One question to a model. */
export interface Sprachauftrag extends Modellort, Chatfrage {
  id: string;
}

/** What the host tells the worker. */
export type AnKnecht = ({ t: 'auftrag' } & Sprachauftrag) | { t: 'abbruch'; id: string };

/** What the worker tells the host. */
export type VomKnecht =
  | { t: 'bereit' }
  | { t: 'fortschritt'; id: string; text: string; prozent: number }
  | ({ t: 'fertig'; id: string } & Rechenantwort);
