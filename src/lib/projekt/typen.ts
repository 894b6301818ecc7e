import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import type { RegieAds } from './anzeigentypen.ts';
import type {
  Einfachlook,
  Farbkeyframe,
  Farbknoten,
  GradeWerte,
  Projektfarbe,
  Quellfarbe,
} from './farbtypen.ts';
import type { Lernereignis, VelmiModellFassung, VelmiPaar } from './lernen.ts';
import type { Bildstelle } from './plantypen.ts';
import type {
  Chromakey,
  ClipAnimation,
  ClipMaske,
  Freistellung,
  StickerStil,
  TextStil,
  VfxGlied,
} from './stile.ts';

/** Format of a timeline: frame size, frame rate, sound and colour. */
export interface Projekteinstellungen {
  width: number;
  height: number;
  fps: number;
  sampleRate: number;
  farbe?: Projektfarbe;
}

export type Spurart = 'video' | 'audio';

/** A track. Index 0 is the lowest of its kind. */
export interface Spur {
  id: string;
  kind: Spurart;
  name: string;
  index: number;
  height: number;
  muted: boolean;
  hidden: boolean;
  locked: boolean;
  solo?: boolean;
}

/** Handle of a bezier segment: shares of its duration and of its change in value. */
export type Keyframegriff = [x: number, y: number];

/** One point of a keyframe list. */
export interface Keyframe {
  t: Sekunden<'clip'>;
  v: number;
  rein?: Keyframegriff;
  raus?: Keyframegriff;
  halt?: true;
  /** It belongs to the clip's exit, and stays as far from its end when that moves. */
  amEnde?: true;
}

/** Keyframe lists by the name of the property they move. */
export type KfKarte = Record<string, Keyframe[] | undefined>;

/** Crop position at a clip time. */
export interface ZuschnittPunkt {
  t: Sekunden<'clip'>;
  x: number;
  y: number;
}

/** A rectangle, in shares of the frame unless something else is said. */
export interface Rechteck {
  x: number;
  y: number;
  b: number;
  h: number;
}

/** The cell of a split screen that a clip has for itself, in shares of the frame. */
export interface Kachel extends Rechteck {
  /** The picture covers the cell and is cut there; otherwise it shows whole. */
  fuellen?: boolean;
}

/** The colours that a filter of the user's own consists of. */
export interface Filterwerte {
  /** The first correction step; the others follow in `gradeKnoten`. */
  grade?: GradeWerte | null;
  gradeKnoten?: Farbknoten[];
  farbe?: Partial<Einfachlook>;
}

/** Everything that the colour studio counts as a clip's grade. The A/B comparison keeps a second one. */
export interface Farbvariante extends Filterwerte {
  /** Its sliders keep their values, but don't act. */
  farbeAus?: boolean;
  /** The look or own filter that was chosen last, and its strength. */
  filterId?: string;
  filterStaerke?: number;
  /** What an own filter has brought, since the user may change both it and the clip; of its further steps the ids. */
  filterWerte?: Pick<Filterwerte, 'grade' | 'farbe'> & { schritte: string[] };
  /** Takes the place of the correction steps once there is one. */
  farbKf?: Farbkeyframe[];
}

export type Clipart = 'media' | 'text' | 'sticker';

/** A clip on a track of the timeline. Absent optional fields mean their default. */
export interface Clip extends Farbvariante {
  id: string;
  type: Clipart;
  assetId: string | null;
  trackId: string;
  start: Sekunden<'film'>;
  /** The part of the file that it plays. */
  in: Sekunden<'datei'>;
  out: Sekunden<'datei'>;
  speed: number;
  /** 1 leaves the sound as it is. */
  volume: number;
  muted: boolean;
  opacity: number;
  /** At 1 the picture just fits into its cell. */
  scale: number;
  /** Way from the middle of its cell, in shares of the cell. */
  posX: number;
  posY: number;
  /** Degrees, clockwise. */
  rotation: number;
  fadeIn: number;
  fadeOut: number;
  label: string;
  color: string;

  text?: TextStil;
  istUntertitel?: true;
  /** Code of a subtitle's language, where that is known. */
  sprache?: string;
  sticker?: StickerStil;
  animation?: ClipAnimation;
  kf?: KfKarte;
  /** Speed ramp as [share of the source range, tempo]; with two or more points `speed` is ignored. */
  tempoKurve?: [position: number, tempo: number][];
  /** Where the source range ended before a slower tempo cut it at the next clip, and where it did then. */
  tempoEnde?: { out: Sekunden<'datei'>; gekuerzt: Sekunden<'datei'> };
  /** Picture fades in seconds; `fadeIn` and `fadeOut` are those of the sound. */
  bildEin?: number;
  bildAus?: number;
  disabled?: boolean;

  varianteA?: Farbvariante;
  varianteB?: Farbvariante;

  /** Quick looks, and their strengths where they aren't the usual ones. */
  effekte?: string[];
  effektStaerke?: Record<string, number>;
  /** The chain of GPU effects. */
  vfx?: VfxGlied[];
  masken?: ClipMaske[];
  /** Blend mode. */
  mischen?: string;
  /** How the clip on the track above cuts this one out. */
  spurmatte?: string;
  chroma?: Partial<Chromakey>;
  kiMaske?: Partial<Freistellung>;
  /** Pivot of scale and rotation, in shares of the frame from its middle. */
  ankerX?: number;
  ankerY?: number;

  /** The part of the file's picture that shows, in shares of it. */
  zuschnitt?: Rechteck;
  /** The crop stands still, whatever `zuschnittKf` says. */
  zuschnittFest?: boolean;
  zuschnittKf?: ZuschnittPunkt[];
  platz?: Kachel;
  /** The clips that show one recording in several zones have the group in common. */
  shortsZone?: number;
  shortsGruppe?: string;
  shortsLayout?: string;
  shortsStueck?: number;
  /** The clip with which this one shares its picture and sound while both show the same moment. */
  teiltMit?: string;
  /** The asset that it showed before its picture was stabilised. */
  stabilOriginal?: string;
  /** By how many per cent that made its picture larger. */
  stabilGroesser?: number;

  /** It gets quieter while others speak. */
  ducking?: boolean;
  /** False lets the pitch follow the speed. */
  tonhoehe?: boolean;
  entrauschen?: number;
  /** Decibels. */
  eq?: { tief?: number; mitte?: number; hoch?: number };
  kompressor?: number;
  /** Noise reduction of the picture; that of the sound is `entrauschen`. */
  bildRauschen?: Record<string, number>;
}

/** A transition between two neighbouring clips of one track. */
export interface Uebergang {
  id: string;
  trackId: string;
  aClipId: string;
  bClipId: string;
  type: string;
  duration: number;
  assetId?: string | null;
}

export interface Marker {
  id: string;
  time: Sekunden<'film'>;
  label: string;
  color: string;
}

export interface Medienordner {
  id: string;
  name: string;
}

export type Medienart = 'video' | 'audio' | 'image' | 'other';
export type Hdrart = 'hlg' | 'pq';

/** Decibels below full scale of a recording where something is heard, and of its quietest second. */
export interface Tonpegel {
  laut: number;
  leise: number;
}

/** Whether the two channels of a sound belong together, or each has somebody for himself. */
export type Tonseiten = 'gemeinsam' | 'getrennt';

/** An imported file. */
export interface Medium {
  id: string;
  path: string;
  name: string;
  kind: Medienart;
  duration: number;
  width: number;
  height: number;
  fps: number;
  hasAudio: boolean;
  hasVideo: boolean;
  hasAlpha: boolean;
  sampleRate: number;
  sizeBytes: number;
  /** Fingerprint of the content; it tells another file under the same name. */
  inhaltAbdruck: string;
  thumb: string | null;
  /** Path of the working copy. */
  proxy: string | null;
  /** The `CACHE_FASSUNG` in which its previews were made. */
  cacheV: number;
  hdr: Hdrart | null;
  farbe?: Quellfarbe;
  folderId: string | null;
  /** Files that were recorded together have it in common, as soon as somebody has heard them in step. */
  aufnahme?: string;
  /** Loudest samples of equally long pieces, for the waveform. */
  peaks?: number[];
  /** Comes with the peaks, and stays in the project file, which doesn't keep those. */
  pegel?: Tonpegel;
  /** Whether somebody may speak in it, as opposed to music. Comes and stays with the level. */
  redet?: boolean;
  /** Frames as JPEG data addresses; a frame that could not be read is null. */
  strip?: (string | null)[];
  seiten?: Tonseiten;
  beats?: Sekunden<'datei'>[];
  bpm?: number;
  /** Path relative to the project file; only the host writes and reads it. */
  relPfad?: string;
  /** The user marked this video as a transition of his own. */
  isTransition?: true;

  /** Loudness and true peak of the whole file; null without sound, absent while nobody has measured. */
  lufs?: number | null;
  spitze?: number | null;
  /** Mean colour of its thumbnail: red, green and blue up to 255. */
  bildFarbe?: number[] | null;
  /** What was seen in it, as the ad director asks: the best score for each image term, and each frame by itself. */
  bildPunkte?: number[];
  bildStellen?: Bildstelle[];
  /** The terms that were asked for; scores for others are worth nothing. */
  bildBegriffe?: string;
  /** How much of it was looked at, in words. */
  bildBefund?: string;
  /** Where its speaker is in the picture, in shares of it; null where nobody was found. */
  motiv?: { x: number; y: number } | null;
}

/** Where the user was in a timeline. */
export interface Ansicht {
  playhead: Sekunden<'film'>;
  auswahl: string[];
  zoom?: number;
  scrollX?: number;
}

/** A timeline. The entry of the open one is stale until another is opened or the project is saved. */
export interface Sequenz {
  id: string;
  name: string;
  art: 'haupt' | 'short';
  settings: Projekteinstellungen;
  tracks: Spur[];
  clips: Clip[];
  transitions: Uebergang[];
  markers: Marker[];
  ansicht?: Ansicht;
  /** The timeline from which it was made, and what that was called then. */
  quelleSeqId?: string;
  quelleName?: string;
}

/** The work areas. Each keeps its own view and panel layout. */
export const ARBEITSBEREICHE = ['schnitt', 'farbe', 'audio', 'titel', 'regie', 'shorts'] as const;
export type Arbeitsbereich = (typeof ARBEITSBEREICHE)[number];

/** The view that a work area had when it was left. */
export interface Bereichsansicht {
  seqId: string | null;
  playhead: Sekunden<'film'>;
  auswahl: string[];
  zoom: number;
  scrollX: number;
  leftTab: string;
}

export type Bereichsansichten = Partial<Record<Arbeitsbereich, Bereichsansicht>>;

export type Bausteinrolle = 'hook' | 'mainpart' | 'cta' | 'broll';

/** The open project. The open timeline lives in its top-level fields. */
export interface Projekt {
  version: number;
  name: string;
  filePath: string | null;
  settings: Projekteinstellungen;
  assets: Record<string, Medium>;
  folders: Medienordner[];
  tracks: Spur[];
  clips: Clip[];
  transitions: Uebergang[];
  markers: Marker[];
  sequenzen?: Sequenz[];
  aktiveSequenz?: string;
  /** The work area in which it was left, and the views of all. */
  bereich?: Arbeitsbereich;
  bereichStand?: Bereichsansichten;
  bausteine?: Record<Bausteinrolle, string[]>;
  regieHistorie?: Planlogeintrag[];
  regieAds?: RegieAds;
  velmiEreignisse?: Lernereignis[];
  velmiPaare?: VelmiPaar[];
  velmiModell?: VelmiModellFassung;
  /** Earlier ones, the newest first. */
  velmiModellVerlauf?: VelmiModellFassung[];
}

/** A span of one recording. */
export interface Quellstelle {
  assetId: string;
  /** Fingerprint of the recording when it was looked at. */
  quellStand?: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** One ad variant that was taken into a timeline, as the project's log remembers it. */
export interface Planlogeintrag {
  planId: string;
  /** Fingerprint of the spans: plans with the same one are the same ad. */
  abdruck: string;
  ansatz: string;
  segmentIds: string[];
  stellen: Quellstelle[];
  /** Fingerprints of the b-rolls that it was planned with; older entries don't say. */
  brolls?: string[];
  hookSegmentId: string | null;
  stand: 'erzeugt' | 'verworfen' | 'exportiert';
  zeit: number;
}

/** A subtitle cue. */
export interface Untertitelzeile<A extends Zeitbezug = 'film'> {
  start: Sekunden<A>;
  ende: Sekunden<A>;
  text: string;
  worte?: Wortzeit<A>[];
  /** Code of its language, where that is known. */
  sprache?: string;
}

/** When a word is spoken. */
export interface Wortzeit<A extends Zeitbezug> {
  text: string;
  von: Sekunden<A>;
  bis: Sekunden<A>;
}

/** A name that speech recognition shall spell right. */
export interface Wortschatzeintrag {
  wort: string;
  /** What was heard in its place, each one word or several. */
  auch?: readonly string[];
  /** Never split into two words. */
  zusammen?: true;
}
