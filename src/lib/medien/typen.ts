import type { Hdrart, Medienart } from '../projekt/typen.ts';

/** Classes of background work: short work on screen, work alongside, long work that may wait. */
export const JOBARTEN = ['klein', 'neben', 'gross'] as const;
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
