import type { Sekunden } from '../sekunden.ts';
import type { Schnittplan, Schnittplaneingabe } from './plantypen.ts';
import type { Quellstelle } from './typen.ts';

/** The folder of the board that a recording lies in; the project calls `main` `mainpart`. */
export type Materialrolle = 'hook' | 'main' | 'cta' | 'broll';

/** What the user wants from a run. */
export interface Regieauftrag {
  text: string;
  /** Length of an ad in seconds, and how far it may be off. */
  zielDauer: number;
  toleranz: number;
  /** Ads that differ in substance, or one main part with several openings. */
  variantenArt: 'verschiedene-ads' | 'hook-test';
  /** The planner chooses statements, or all of them belong together. */
  hauptteilArt: 'material-pool' | 'festes-skript';
  anzahl: number | 'auto';
  /** Segments that every ad must contain, and that none may. */
  pflicht: string[];
  verboten: string[];
  /** Longest opening in seconds that counts as short. */
  einstiegHoechstens?: number;
  /** False keeps statements of the main part from opening an ad. */
  rollenwechsel?: boolean;
}

/** A segment in an ad. Its role is the one that it plays there, whatever folder it is from. */
export interface Anzeigestueck {
  segmentId: string;
  stelle: Required<Quellstelle>;
  rolle: Materialrolle;
  /** 0 for a b-roll, which has no place of its own. */
  start: Sekunden<'plan'>;
  dauer: number;
  text: string;
}

/** One ad that the planner proposes. */
export interface Anzeigevariante {
  id: string;
  /** Fingerprint of its spans: ads with the same one are the same. */
  abdruck: string;
  ansatz: string;
  erklaerung: string;
  /** Name of its story pattern. */
  muster: string;
  /** Opening, main part, b-roll, closing. */
  stuecke: Anzeigestueck[];
  dauer: number;
  warnungen: string[];
  gueltig: true;
  /** How it stands to the ads made before. */
  verwandt: 'hookTest' | 'eigenstaendig';
  verwandtText: string;
  /** 0 to 100. */
  punkte: number;
}

/** What the planner found. */
export interface Planungsergebnis {
  gewaehlt: Anzeigevariante[];
  /** Compositions that were built, were valid, and said what another one says. */
  geprueft: number;
  gueltig: number;
  alsWiederholungRaus: number;
  weitereHookTests: number;
  verworfen: { ansatz: string; grund: string }[];
  /** What limited the result. */
  grenzen: string[];
  kopf: string;
}

/** A recording that seems to lie in the wrong folder. */
export interface Rollenverdacht {
  assetId: string;
  name: string;
  rolle: Materialrolle;
  vorschlag: 'broll' | null;
  grund: string;
}

/** What the board shows about a run. */
export interface AdsErgebnis extends Planungsergebnis {
  hinweise: string[];
  verdacht: Rollenverdacht[];
}

/** An ad on the board. */
export interface AdsPlan {
  plan: Anzeigevariante;
  schnittplan: Schnittplan;
  eingabe: Schnittplaneingabe;
  /** The timeline that was made of it, in which the user may have gone on with it. */
  seqId?: string;
}

/** What the user had set up for them beside the brief; more of them are to be alike. */
export interface Adswunsch
  extends Pick<Regieauftrag, 'zielDauer' | 'toleranz' | 'variantenArt' | 'hauptteilArt'> {
  skript: string;
  /** 0 leaves the number to the planner. */
  anzahl: number;
}

/** The ads on the board, as the project keeps them. */
export interface RegieAds {
  /** Milliseconds since 1970. */
  zeit: number;
  auftrag: string;
  wunsch?: Adswunsch;
  plaene: AdsPlan[];
  ergebnis: AdsErgebnis;
}

/** How an ad that the user likes is cut. Lengths in seconds. */
export interface Referenzprofil {
  name: string;
  dauer: number;
  /** Number of shots, and their lengths. */
  einstellungen: number;
  mittel: number;
  kuerzeste: number;
  laengste: number;
  /** Length of the first shot. */
  einstieg: number;
  /** Cuts in ten seconds. */
  jeZehn: number;
  breite: number | null;
  hoehe: number | null;
  /** Words a minute; null when too few are known. */
  tempo: number | null;
  lufs: number | null;
  satz: string;
}
