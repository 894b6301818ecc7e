/** Version of the features that training pairs and models describe; those of another one are ignored. */
export const MERKMAL_VERSION = 'm1';

/** How far something that the assistant learned applies. */
export type Lerngeltung = 'variante' | 'projekt' | 'marke';

/** A sentence that the user told the assistant. */
export interface Lernereignis {
  id: string;
  projektId: string;
  variantenId: string;
  planVersion: string;
  kommentar: string;
  geltung: Lerngeltung;
  herkunft: 'nutzer';
  alsPaar: boolean;
  zeit: number;
}

/** Two recordings of which the user preferred one. */
export interface VelmiPaar {
  id: string;
  ereignisId: string;
  aufgabe: string;
  projektId: string;
  markeId?: string;
  geltung: Lerngeltung;
  quellGruppe: string;
  bevorzugtId: string;
  abgelehntId: string;
  bevorzugtMerkmale: number[];
  abgelehntMerkmale: number[];
  merkmalVersion: string;
  vomNutzerBestaetigt: boolean;
  grund: string;
  zeit: number;
}

/** What training has made of the pairs: a weight for each feature. */
export interface VelmiModellFassung {
  /** From 1. */
  version: number;
  gewichte: number[];
  merkmalVersion: string;
  /** Share of the pairs held back that it ranks as the user did. */
  guete: number;
  /** Number of pairs that it learned from. */
  ausPaaren: number;
  /** It holds for one project or everywhere. */
  geltung: 'projekt' | 'nutzer';
  /** The project that it belongs to. */
  bereichId: string;
  zeit: number;
}
