import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import type { Keyframe, Quellstelle, Untertitelzeile, Wortschatzeintrag, Wortzeit } from './typen.ts';

/**
 * The cut plan of an ad and what it is made from. Both are saved with the project, so they are plain data. Their times
 * count from the start of a recording's file, of a take, of a line of the plan, or of the ad: `Zeitbezug` tells them
 * apart.
 */

/** A stretch of time. */
export interface Zeitraum<A extends Zeitbezug> {
  von: Sekunden<A>;
  bis: Sekunden<A>;
}

/** What a line of the plan does for the ad, in the order of its sections. A `beleg` lies over a `kern`. */
export type Planrolle = 'hook' | 'kern' | 'abschluss' | 'beleg';

/** How a kind of video is cut. Times are lengths in seconds. */
export interface Schnittvorgabe {
  id: string;
  name: string;
  hinweis: string;
  /** Soft fillers go, too. */
  fuellHart: boolean;
  /** The shortest pause that counts. */
  minPause: number;
  /** Silence that stays on each side of a pause that was cut. */
  pausenLuft: number;
  /** Silence that stays before the first word and after the last. */
  randLuft: number;
  /** So many of the longest pauses stay, each minute. */
  pausenBleiben: number;
  /** The length that takes should have. */
  schnittZiel: number;
  zoomProMinute: number;
  /** Scale at the height of a zoom. */
  zoomStaerke: number;
  /** Time that a zoom takes in, and out again. */
  zoomDauer: number;
  /** Scale on top of it for shots without speech. */
  zoomEng: number;
  /** Cross-fades only where the recording changes, or none. */
  uebergaenge: 'schnitt' | 'gezielt';
  hookPflicht: boolean;
  /** The shortest sentence, and the shortest b-roll, for a scene. */
  brollMindestens: number;
  /** Time that the speaker shows before the next scene. */
  brollSprecherErst: number;
  /** The largest share of the main part that scenes may cover. */
  brollAnteil: number;
  /** Loudness of music under speech; null for none. */
  musikLufs: number | null;
  /** Decibels more at the opening and the closing. */
  musikHebung: number;
  /** Subtitles show the word that is being said. */
  untertitelHervor: boolean;
}

/** What is known about a take's sound and picture. What was not measured is left out. */
export interface Takemessung {
  /** Integrated loudness; null without a sound track. */
  lufs?: number | null;
  /** True peak in dBFS. */
  spitze?: number | null;
  /** Loudness range in LU. */
  bereich?: number | null;
  /** 0 to 1. */
  schaerfe?: number;
  /** Shares of the picture that are blown out or crushed. */
  ausgebrannt?: number;
  abgesoffen?: number;
}

/** A take as the plan gets it. */
export interface Plantake extends Takemessung {
  assetId: string;
  /** The segment that it is; without one the recording names it. */
  takeId?: string;
  name: string;
  /** Where in the recording it begins. */
  von: Sekunden<'datei'>;
  dauer: number;
  rolle: Exclude<Planrolle, 'beleg'>;
  woerter: Wortzeit<'take'>[];
  /** Measured pauses; without any, the gaps between the words count. */
  pausen: Zeitraum<'take'>[];
  /** Seconds by which it begins before its usual start; less than 0: so much later. */
  vorlauf?: number;
  volume: number;
  /** The line of the script that it says, and how well, from 0 to 1. */
  skriptText?: string;
  skriptGuete?: number;
}

/** Something that can be seen, the German words that call for it, and the question to the picture model. */
export interface Bildbegriff {
  id: string;
  woerter: readonly string[];
  prompt: string;
}

/** A frame that was looked at, with a score for each image term. */
export interface Bildstelle {
  zeit: Sekunden<'datei'>;
  punkte: number[];
}

/** Whether a recording's picture was looked at: done, not done, or failed. */
export type Bildanalyse = 'ok' | 'fehlt' | 'fehler';

/** A recording that can be shown while somebody speaks. */
export interface Brollquelle {
  assetId: string;
  /** Fingerprint of the file that was looked at. */
  quellStand?: string;
  name: string;
  dauer: number;
  /** Best score for each image term, from 0 to 1; empty when nobody looked. */
  punkte: number[];
  stellen?: Bildstelle[];
  analyse?: Bildanalyse;
  analyseGrund?: string;
}

/** How a German sentence became a question to the picture model; `leer` is not worth asking. */
export type Bildfrageweg = 'leer' | 'uebersetzt' | 'deutsch';

/** A statement of the main part as a question to the picture model. */
export interface Satzfrage {
  satz: string;
  frage: string;
  weg: Bildfrageweg;
  /** The segments that say it, and where. */
  ids: string[];
  stellen: Quellstelle[];
}

/** How clearly a recording shows a statement, and its share among all statements; both from 0 to 1. */
export interface Satzpunkt {
  tor: number;
  rang: number;
}

/** How well each b-roll fits to each statement. */
export interface Satzbilder {
  fragen: Satzfrage[];
  /** By recording, one for each question. */
  punkte: Record<string, Satzpunkt[]>;
  /** What `tor` must reach. */
  schwelle: number;
}

/** What the user wants of an ad beyond its material. */
export interface Planwunsch {
  laenge?: number | null;
  /** The name of an output format. */
  format?: string;
  /** False leaves them out. */
  untertitel?: boolean;
}

/** All that a cut plan is made from. The assistant changes it and builds the plan anew. */
export interface Schnittplaneingabe {
  /** Id of the cut preset. */
  vorgabe: string;
  wunsch: Planwunsch | null;
  wortschatz: Wortschatzeintrag[];
  takes: Plantake[];
  brolls: Brollquelle[];
  /** Ids of those that the user wants to see no more, and of those that he has swapped for others. */
  weg?: string[];
  getauscht?: string[];
  musik: { name: string } | null;
  /** Absent: the fixed ones. */
  begriffe?: Bildbegriff[];
  /** Quality of each b-roll's picture, from 0 to 1. */
  bildGuete: Record<string, number>;
  satzBilder?: Satzbilder;
}

/** A zoom. Its times are those of a plan's line or of a clip. */
export interface Zoomstelle<A extends 'eintrag' | 'clip' = 'eintrag'> extends Zeitraum<A> {
  /** Scale at its height. */
  ziel: number;
  /** Silence before the sentence that carries it. */
  pauseDavor: number;
  warum: string;
}

/** Something that the rough cut takes out: a silent edge, a filler or a pause. */
export interface Entfernstelle<A extends Zeitbezug> extends Zeitraum<A> {
  art: 'rand' | 'fuellwort' | 'pause';
  /** As the user reads it. */
  was: string;
}

/** Where the pauses of a rough cut come from: the sound, the gaps between words, or there are none. */
export type Pausenherkunft = 'gemessen' | 'wortzeiten' | 'keine';

/** What stays of a take or recording. */
export interface Rohschnitt<A extends Zeitbezug = 'take'> {
  /** One after another. */
  stuecke: Zeitraum<A>[];
  entfernt: Entfernstelle<A>[];
  pausenAus: Pausenherkunft;
}

/** A line of the plan: one take. */
export interface PlanEintrag {
  id: string;
  assetId: string;
  name: string;
  rolle: Planrolle;
  /** What stays of the recording, one after another. */
  stuecke: Zeitraum<'datei'>[];
  /** Length of all pieces together. */
  dauer: number;
  /** Switched on. */
  an: boolean;
  volume: number;
  zooms: Zoomstelle[];
}

export interface Planabschnitt<E extends PlanEintrag = PlanEintrag> {
  rolle: Planrolle;
  eintraege: E[];
}

/** What shows during a sentence. */
export interface Szenenstelle<A extends Zeitbezug = 'eintrag'> extends Zeitraum<A> {
  /** The b-roll; null while the speaker stays in the picture. */
  assetId: string | null;
  name: string | null;
  /** Where the b-roll begins to play. */
  quellVon: Sekunden<'datei'>;
}

/** The same with the sentence, and why. */
export interface Szenenzeile<A extends Zeitbezug = 'eintrag'> extends Szenenstelle<A> {
  text: string;
  grund: string;
}

/** The scenes of one line of the main part. Two lines can come from the same recording. */
export interface Szenengruppe<Z extends Szenenstelle = Szenenstelle> {
  eintragId: string;
  assetId: string;
  plan: Z[];
}

/** How one ad is cut. It holds what is played; `ErklaerterPlan` tells of it. */
export interface Schnittplan {
  /** The cut preset. */
  vorgabe: string;
  format: string | null;
  /** In the order of the roles; one without lines is left out. */
  abschnitte: Planabschnitt[];
  szenen: Szenengruppe[];
  untertitel: Untertitelzeile<'plan'>[];
  /** Length of the ad. */
  dauer: number;
}

/** A line with all that can be told of it: one take, or one scene. */
export interface Planzeile extends PlanEintrag, Rohschnitt<'datei'> {
  stumm: boolean;
  text: string;
  /** Where the text comes from. */
  quelle: 'skript' | 'erkennung' | 'keine' | 'bild';
  warum: string;
  /** 0 to 1. */
  sicherheit: number;
}

/** A line of the plan's report. */
export interface Planposten {
  name: string;
  zahl: string;
  warum: string;
}

/** A choice that the user should look at. */
export interface Nachsehpunkt {
  bei: string;
  satz: string;
}

/** A cut plan with a reason for every choice. It is made when somebody asks, and never stored. */
export interface ErklaerterPlan extends Schnittplan {
  vorgabeName: string;
  zielLaenge: number | null;
  abschnitte: (Planabschnitt<Planzeile> & { titel: string })[];
  szenen: Szenengruppe<Szenenzeile>[];
  weiteres: Planposten[];
  nachsehen: Nachsehpunkt[];
  kopf: string;
  befund: string[];
}

/** A piece of the finished ad. */
export interface Kettenstueck extends Zeitraum<'datei'> {
  eintragId: string;
  assetId: string;
  name: string;
  rolle: Planrolle;
  start: Sekunden<'plan'>;
  dauer: number;
  volume: number;
  /** Its scale, from its own start. */
  kf?: Keyframe[];
}

/** A scene over the finished ad. */
export interface Kettenszene extends Zeitraum<'datei'> {
  /** The line that it covers. */
  eintragId: string;
  assetId: string;
  name: string;
  start: Sekunden<'plan'>;
  dauer: number;
}

/** A plan laid end to end, as preview and timeline show it. */
export interface Plankette {
  /** The lines that are switched on. */
  kette: PlanEintrag[];
  stuecke: Kettenstueck[];
  szenen: Kettenszene[];
  untertitel: Untertitelzeile<'plan'>[];
  gesamt: number;
  /** Where each line lies, by its id. */
  lageVon: Record<string, { start: Sekunden<'plan'>; dauer: number }>;
}
