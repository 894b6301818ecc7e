import type { Hdrart, Medienart } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/**
 * Classes of background work: short work on screen, work alongside, long work that may wait, and work of so many minutes
 * that the others must not wait for it.
 */
export const JOBARTEN = ['klein', 'neben', 'gross', 'lang'] as const;
export type Jobart = (typeof JOBARTEN)[number];

/** What the planner of the background work is doing right now. */
export interface PlanerZustand {
  laufend: Record<Jobart, number>;
  gesamtAktiv: number;
  wartend: number;
  grenzen: Record<Jobart | 'gesamt', number>;
  wiedergabe: boolean;
}

/** Colour fields of a picture stream exactly as the probe reports them. */
export interface FarbRoh {
  color_primaries: string | null;
  color_transfer: string | null;
  color_space: string | null;
  color_range: string | null;
  pix_fmt: string | null;
  sample_aspect_ratio: string | null;
  /** Size as stored. */
  width?: number;
  height?: number;
  side_data_list: Record<string, unknown>[] | null;
  tags: { rotate: string | null; creation_time: string | null };
}

/** What a media file is, as read from the file itself. */
export interface Probeergebnis {
  kind: Medienart;
  /** Seconds; 5 for a still image. */
  duration: number;
  /** Size as shown, after the rotation a phone stores beside the picture. */
  width: number;
  height: number;
  hdr: Hdrart | null;
  fps: number;
  hasAudio: boolean;
  /** Number of its sound tracks, of which only the first is heard. */
  tonspuren: number;
  hasVideo: boolean;
  vcodec: string | null;
  acodec: string | null;
  sampleRate: number;
  hasAlpha: boolean;
  sizeBytes: number;
  mtimeMs: number;
  /** Sample fingerprint of the content; empty for an empty or unreadable file. */
  inhaltAbdruck: string;
  farbRoh: FarbRoh | null;
}

/** A probe as a window gets it, with the picture for its tile. */
export interface Probeantwort extends Probeergebnis {
  /** JPEG data address of one frame. */
  thumb: string | null;
  path: string;
  name: string;
}

/** Test of one of the two programs that the media services run. */
export interface Programmbefund {
  name: string;
  pfad: string;
  da: boolean;
  /** Permission bits in octal, as in "0755". */
  rechte: string | null;
  ausfuehrbar?: boolean;
  startet: boolean;
  fassung: string | null;
  fehler: string | null;
}

/** Whether the media services can work on this machine. */
export interface Systembefund {
  plattform: string;
  arch: string;
  ressourcen: string | null;
  cache: string;
  schreibbar: boolean;
  ffmpeg: Programmbefund;
  ffprobe: Programmbefund;
}

/** A sound file of the user's music folder. */
export interface Musikeintrag {
  pfad: string;
  name: string;
  /** Seconds; 0 when the file could not be read. */
  dauer: number;
}

/** What a trim of the cache folder did, in bytes and files. */
export interface Aufraeumbericht {
  vorher: number;
  nachher: number;
  geloescht: number;
}

/** Where in the picture most happens: a grid over it with the mean change of each cell. */
export interface Bewegungsraster {
  /** Columns and rows. */
  gb: number;
  gh: number;
  /** Changes measured. */
  bilder: number;
  /** Mean change of the grey value in each cell, row by row. */
  karte: number[];
}

/** The motion's centre in a field, in shares of the picture, and its strength: one value a step each. */
export interface Feldspur {
  x: number[];
  y: number[];
  kraft: number[];
}

/** Tracks of the motion in each asked field. */
export interface Folgespur {
  /** Seconds between two values; value i tells what changed around (i + 1) steps after the range's start. */
  schritt: number;
  bilder: number;
  spuren: Feldspur[];
}

/** How much moves in each asked zone, one list a zone. */
export interface Zonenbewegung {
  /** Seconds between two values; value i tells what changed around (i + 1) steps after the range's start. */
  schritt: number;
  bilder: number;
  werte: number[][];
}

/** Sound of a range in windows of equal length; the four lists hold one value a window. */
export interface Tonprofilwerte {
  /** Seconds from one window to the next. */
  schritt: number;
  /** Start of the first window. */
  von: Sekunden<'datei'>;
  /** Loudness as the root mean square of the samples, 0..1. */
  rms: number[];
  /** Largest sample, 0..1. */
  spitze: number[];
  /** Sign changes a second: low in speech, clearly higher in laughter and clapping. */
  zcr: number[];
  /** Pitch in Hz; 0 where there is no voice. */
  f0: number[];
}

/** Loudness of a range after EBU R128. */
export interface Lautheitsmessung {
  /** Integrated loudness; null when the sound is too short for one. */
  lufs: number | null;
  /** Nothing can be heard in the range. */
  stumm: boolean;
  /** Loudness range in LU. */
  bereich: number | null;
  /** True peak in dBFS; null in complete silence. */
  spitze: number | null;
}

/** A stretch of a file without sound; without an end it runs to the file's. */
export interface Pausenfund {
  start: Sekunden<'datei'>;
  ende: Sekunden<'datei'> | null;
}

/** A stretch of a clip that stays. */
export interface Behaltstueck {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** A clip's pauses and picture changes; empty where they weren't looked for. */
export interface Schnittfunde {
  stille: Pausenfund[];
  szenen: Sekunden<'datei'>[];
  /** Length of the whole file in seconds; 0 when it has none. */
  dauer: number;
}

/** What an analysis of pauses and picture changes looks for, and where. */
export interface Analyseoptionen {
  /** Without a range the whole file. */
  von?: Sekunden<'datei'>;
  bis?: Sekunden<'datei'>;
  /** Look for pauses; on unless false. */
  pausen?: boolean;
  schwelleDb?: number;
  minPause?: number;
  /** Look for picture changes; off unless true. */
  szenen?: boolean;
  empfindlichkeit?: number;
}

/** Measurements that an analysis record can hold. */
export const AKTENTEILE = ['lautheit', 'ton', 'pausen', 'bewegung', 'szenen'] as const;
export type Aktenteil = (typeof AKTENTEILE)[number];

/** What a caller wants from the analysis record. A part is measured once, with the options of its first caller. */
export interface Aktenoptionen {
  teile?: Aktenteil[];
  /** Samples of the picture a second, for motion and scenes. */
  fps?: number;
  szenenEmpfindlich?: number;
  szenenAbstand?: number;
  /** Window of the tone profile in seconds. */
  tonFenster?: number;
  schwelleDb?: number;
  minPause?: number;
  /** Send the whole tone profile along. */
  mitProfil?: boolean;
}

/** Stands where a measurement was tried and failed. */
export interface Messfehler {
  fehler: true;
}

/** What is known about a range of a file. A part is null until somebody asks for it. */
export interface Aktenbericht {
  datei: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  /** Null also for a file without sound. */
  lautheit: Lautheitsmessung | Messfehler | null;
  /** Window and number of windows of the tone profile. */
  ton: { schritt?: number; punkte: number } | null;
  tonProfil: Tonprofilwerte | Messfehler | null;
  /** Null also when they could not be looked for, as without sound. */
  pausen: Pausenfund[] | null;
  bewegung: { bilder: number; fps: number; gb: number; gh: number } | null;
  szenen: Sekunden<'abschnitt'>[] | null;
}

/** How often the analysis records really touched a file. */
export interface Aktenzaehler {
  laeufe: number;
  gespart: number;
  teile: Partial<Record<Aktenteil, number>>;
  akten: number;
}
