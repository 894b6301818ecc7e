import type { Stellenbewertung } from '../aussagen/stellenurteil.ts';
import type { Kachel } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Zone } from './zone.ts';

/** How the zones of a recording share the upright frame. */
export type Layoutkennung =
  | 'solo'
  | 'einpassen'
  | 'gestapelt'
  | 'nebeneinander'
  | 'drei'
  | 'vier'
  | 'bildschirm'
  | 'gameplay'
  | 'wechsel';

/** Whether the tiles fill the frame or leave room for text above and below. */
export type Rahmenart = 'voll' | 'mittig';

/** Width and height of the frame in pixels. */
export interface Rahmengroesse {
  b: number;
  h: number;
}

/** A stretch of a clip in which one zone shows. */
export interface Umschaltabschnitt {
  von: Sekunden<'clip'>;
  bis: Sekunden<'clip'>;
  /** Index of the zone. */
  zone: number;
}

/** Such stretches with the source in which they were found: another one has others. */
export interface Abschnittsstand {
  signatur: string;
  /** Rises with every search. */
  revision: number;
  abschnitte: Umschaltabschnitt[];
}

/** A stretch of a recording that could become a short. */
export interface Highlight {
  id: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  /** 1 to 100, against the best one. */
  punkte: number;
  grund: string;
  /** Its first words, once they were heard. */
  text: string;
}

/** A highlight as the studio offers it, with the source in which it was found. */
export interface Vorschlag extends Highlight {
  quellSignatur: string;
}

export type Auswertungsfehlerart = 'abbruch' | 'quelle' | 'modell' | 'ton' | 'leer' | 'allgemein';

/** The analyses that can be started again. */
export type Auswertungsart = 'framing' | 'highlights' | 'worte' | 'szenen';

/** Why an analysis of the studio came to nothing. */
export interface Auswertungsfehler {
  art: Auswertungsfehlerart;
  text: string;
  /** What is worth another try. */
  nochmal: Auswertungsart | null;
}

/** How well subtitles are heard; better takes longer. */
export type Hoerguete = 'schnell' | 'genau';

/** What a run of the studio is to make. */
export interface Laufeinstellung {
  /** Longest short in seconds; 0 for no limit. */
  maxDauer: number;
  anzahl: number;
  ziel: Rahmengroesse;
  layout: Layoutkennung;
  zonen: Zone[];
  /** Gap between tiles, a share of the frame. */
  abstand: number;
  fuellen: boolean;
  rahmenArt: Rahmenart;
  /** The user's own tiles; null for those of the layout. */
  kacheln: Kachel[] | null;
  untertitel: boolean;
  untertitelGuete: Hoerguete | 'keine';
  /** Choose by what is said, not only by loudness. */
  inhalt: boolean;
  auftrag: string;
  sprachmodell: boolean;
  bildinhalt: boolean;
  sprache: string;
}

/** What a run is doing, or how it ended. */
export type Shortsschritt =
  | 'pruefen'
  | 'analysieren'
  | 'auswaehlen'
  | 'bauen'
  | 'speichern'
  | 'untertitel'
  | 'fertig'
  | 'abgebrochen'
  | 'fehler';

/** The source of a run as it was when the run began. */
export interface Laufquelle {
  seqId: string;
  name: string;
  clipId: string;
  assetId: string;
  pfad: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  /** Signature of the clip: another one means that somebody changed it. */
  abdruck: string;
  revision: number;
}

/** A text that phones would cover, and a better place for it. */
export interface Textwarnung {
  clipId: string;
  text: string;
  vorschlag: { x: number; y: number } | null;
}

/** How far one short has come. */
export interface Shortzustand {
  /** Its timeline; null for one that was never built. */
  seqId: string | null;
  /** From 1. */
  nummer: number;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  art: 'videoGebaut' | 'untertitelLaeuft' | 'vollstaendig' | 'ohneUntertitel' | 'fehler' | 'abgebrochen';
  /** Why it isn't complete. */
  grund: string;
  /** Why this excerpt was chosen. */
  warum: string;
  /** Number of subtitles. */
  zeilen: number;
  textWarnung: Textwarnung[];
}

/** What an excerpt is for. */
export type Stellenzweck = 'problem' | 'demonstration' | 'erklaerung' | 'ergebnis' | 'sonst';

/** An excerpt that a run chose, with what spoke for it. */
export interface Laufstelle {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  grundPunkte: number;
  punkte: number;
  /** What the language model said, in a word. */
  sprachmodell: string;
  bild: string;
  /** Why it repeats another one. */
  wiederholung: string;
  warum: string;
  zweck: Stellenzweck;
  bewertung: Stellenbewertung | null;
}

/** How a run chose its excerpts. */
export interface Laufanalyse {
  verfahren: 'inhalt' | 'lautstaerke' | 'gleichmaessig' | 'vonHand';
  /** Models that answered. */
  modelle: string[];
  fehlend: string[];
  rueckfall: string;
  hinweise: string[];
  stellen: Laufstelle[];
}

/** One run of the studio, from its wish to its end. */
export interface ShortsAuftrag {
  id: string;
  nummer: number;
  quelleSeqId: string;
  quelleName: string;
  clipId: string;
  quelle: Laufquelle | null;
  einstellung: Laufeinstellung;
  /** Milliseconds since 1970. */
  gestartet: number;
  schritt: Shortsschritt;
  text: string;
  /** 0 to 1. */
  anteil: number;
  abbruch: boolean;
  /** Timelines of the shorts built so far. */
  ergebnisse: string[];
  staende: Shortzustand[];
  analyse: Laufanalyse;
  fehler: string | null;
}
