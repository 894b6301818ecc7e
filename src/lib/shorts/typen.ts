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
