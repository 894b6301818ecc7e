import type { Wortschatzeintrag } from '../projekt/typen.ts';

/** The settings file. Keys without a default are absent until a part of the program writes them. */
export interface Einstellungswerte {
  projektOrdner: string;
  exportOrdner: string;
  autoSpeichern: boolean;
  autoSekunden: number;
  vorschauQualitaet: 'viertel' | 'halb' | 'voll';
  standardFormat: string;
  ghRepo: string;
  updateQuelle: string;
  updateBeimStart: boolean;
  cacheGrenzeGb: number;
  modellOrdner?: string;
  modelleAusDemNetz?: boolean;
  rechenwerk?: string;
  updateFeed?: string;
  /** Names that speech recognition shall spell right. */
  wortschatz?: readonly Wortschatzeintrag[];
  musikOrdner?: string;
  updateSpaeter?: string;
  /** Browser that shows the windows; found by itself when empty. */
  browser?: string;
}

/** Entry of the recent projects; `zuletzt` is set by the host. */
export interface RecentsEintrag {
  path: string;
  name: string;
  breite: number;
  hoehe: number;
  fps: number;
  dauer: number;
  clips: number;
  thumb: string | null;
  /** 3 marks a picture of the current kind. */
  thumbV?: number;
  zuletzt?: number;
}

/** An own filter or text template; the other fields belong to the panels that define it. */
export interface Vorlageneintrag {
  id: string;
  name: string;
  [feld: string]: unknown;
}

/** What the report dialog sends. */
export interface Berichtsdaten {
  art?: string;
  text?: string;
  projekt?: string | null;
  fehler?: { zeit: string; text: string }[];
  status?: string;
  bild?: string | null;
}
