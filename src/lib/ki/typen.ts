import type { Budgetstand } from './budget.ts';
import type { KiFehlerart } from './fehler.ts';
import type { KiKosten, KiSchaetzung, KiVerbrauch } from './kosten.ts';

/** A question to the online language model. Where it goes and with which key is the host's business alone. */
export interface KiAuftrag {
  /** The model of the settings when missing. */
  modell?: string;
  anweisung: string;
  eingabe: string;
  /** JSON schema that the answer has to follow. */
  schema?: Record<string, unknown>;
  schemaName?: string;
  /** Most output tokens. */
  grenze?: number;
  zeitMs?: number;
}

export interface KiErfolg {
  ok: true;
  text: string;
  modell: string;
  /** What the service says it has used; null when it doesn't say. */
  verbrauch: KiVerbrauch | null;
}

export interface KiFehlschlag {
  ok: false;
  art: KiFehlerart;
  /** The German sentence for it. */
  text: string;
  /** Present when the service has worked on the request. */
  verbrauch?: KiVerbrauch | null;
  /** The service may have worked on it, and charge for it, though no answer came. */
  vielleichtBerechnet?: boolean;
  /** The service's HTTP status, where that was the failure. */
  status?: number;
  /** What the service calls the state of an unfinished answer. */
  status2?: string;
  /** Why the model refused, in its own words. */
  grund?: string;
}

/** What a request has cost; nobody knows for sure when `unsicher`. */
export type KiAbrechnung = KiKosten & { preisStand: string; unsicher: boolean };

/** The answer to a `KiAuftrag`, with its price and what is left of the budget. */
export type KiAntwort = (KiErfolg | KiFehlschlag) & {
  kosten?: KiAbrechnung;
  schaetzung?: KiSchaetzung;
  budget?: Budgetstand;
};

/** What the user lets go to the service. */
export interface KiFreigabe {
  text: boolean;
  bilder: boolean;
  referenz: boolean;
}

/** The user's settings of the access. Amounts are in US dollars; 0 means no limit. */
export interface KiWerte {
  modell: string;
  /** Own address in place of the provider's; empty for that one. */
  basis: string;
  budgetLauf: number;
  budgetTag: number;
  freigabe: KiFreigabe;
}

/** What windows may know of the access: never the key. */
export interface KiZugangStand extends KiWerte {
  /** A key can be used now. */
  verbunden: boolean;
  ablage: 'keine' | 'verschluesselt' | 'nurSitzung';
  verschluesselungMoeglich: boolean;
  /** The last four characters of the key, to tell two accounts apart. */
  endung: string;
  /** When the key was entered, in milliseconds since 1970; 0 for never. */
  gesetztAm: number;
}

/** Answer of the connection test. */
export type KiTestantwort = { ok: true; antwort: string; verbrauch: KiVerbrauch | null } | KiFehlschlag;
