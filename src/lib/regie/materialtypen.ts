import type { Mengenangabe } from '../aussagen/mengen.ts';
import type { Materialrolle, Rollenverdacht } from '../projekt/anzeigentypen.ts';
import type { Bildanalyse, Bildstelle, Takemessung, Zeitraum } from '../projekt/plantypen.ts';
import type { Bausteinrolle, Quellstelle, Wortzeit } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Bildform } from './anzeigenform.ts';

/** The material of an ad run: recordings, what was measured about them, and the statements found in them. */

/** What is known about the speech of a recording. */
export type Tonstand =
  'ok' | 'ohneTonspur' | 'ohneSprache' | 'erkennungFehler' | 'tonNichtLesbar' | 'nichtAnalysiert';

/** A recording as the board hands it to a run. */
export interface Regiequelle {
  assetId: string;
  name: string;
  dauer: number;
  rolle: Materialrolle;
  hatTon: boolean;
  /** Its fingerprint, by which a change is noticed later. */
  quellStand: string;
  /** What its picture shows; empty when nobody said. */
  bildText: string;
  /** Its size, where it has a picture. */
  bild?: Bildform;
  /** An ad to measure, never to use. */
  istReferenz?: true;
  maengel?: string[];
  /** Picture changes. */
  szenen?: Sekunden<'datei'>[];
}

/** A recording with what was heard in it. */
export interface Rollenaufnahme extends Regiequelle {
  woerter: Wortzeit<'datei'>[];
  tonStand: Tonstand;
  /** Why it could not be heard. */
  tonGrund: string;
}

/** What a run measures about a recording. */
export interface Materialmessung extends Pick<Takemessung, 'lufs' | 'spitze'> {
  woerter: Wortzeit<'datei'>[];
  pausen: Zeitraum<'datei'>[];
  tonStand: Tonstand;
  tonGrund: string;
  /** For b-rolls only: the best score for each image term, and the frames that were looked at. */
  bildPunkte?: number[];
  bildStellen?: Bildstelle[];
  bildAnalyse: Bildanalyse | 'nichtNoetig';
  bildGrund: string;
  /** 0 to 1. */
  bildGuete?: number;
  volume?: number;
}

/** A statement of a recording, or a stretch without speech. */
export interface Segment {
  /** The recording, "#" and a number. */
  id: string;
  stelle: Required<Quellstelle>;
  rolle: Materialrolle;
  name: string;
  transkript: string;
  woerter: Wortzeit<'datei'>[];
  /** The sentence that carries it, and where it begins. */
  aussage: string | null;
  aussageVon: Sekunden<'datei'> | null;
  begriffe: string[];
  angebot: Mengenangabe[];
  belege: { stelle: Quellstelle; text?: string }[];
  /** Segments without which it can't be understood. */
  brauchtSegmentIds: string[];
  /** It rests on something that was said before the recording. */
  brauchtVorgaenger?: true;
  stumm: boolean;
  bildText: string;
  maengel: string[];
  herkunft: ('gerechnet' | 'bild' | 'skript')[];
  /** Why it says nothing that could be used. */
  keineAussage?: string;
  unsicher: string[];
  /** Tries at the same statement have it in common: "tg:" found by their words, "sk:" by the script. */
  takeGruppe?: string;
  widersprichtAnderen?: string[];
  /** What the user should know of other tries at it. */
  andersGesagt?: string;
  /** Statements that no ad can have beside it: they say the same, or the contrary. */
  gegner?: string[];
  skriptText?: string;
  /** 0 to 1. */
  skriptGuete?: number;
  /** Number of its line. */
  skriptZeile?: number;
}

/** All segments of a run. */
export interface Segmentbefund {
  segmente: Segment[];
  jeRolle: Record<Materialrolle, number>;
  takeGruppen: number;
  hinweise: string[];
  verdacht: Rollenverdacht[];
}

/** A line of a pasted script. */
export interface Skriptzeile {
  /** From 1. */
  nr: number;
  art: Exclude<Bausteinrolle, 'broll'> | null;
  text: string;
}

/** The verdict on one of several tries. */
export interface TakeUrteil {
  assetId: string;
  takeId: string;
  name: string;
  /** 0 to 100. */
  punkte: number;
  /** Hard flaws, what was measured, and what could not be judged; each a sentence. */
  maengel: string[];
  befunde: string[];
  unbekannt: string[];
  gewaehlt: boolean;
  /** Practically as good as the chosen one. */
  gleichauf: boolean;
}

/** Tries at the same statement, the best first. */
export interface Takegruppe {
  urteile: TakeUrteil[];
  wahl: TakeUrteil;
  satz: string;
}
