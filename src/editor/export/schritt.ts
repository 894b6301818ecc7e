import type { Velmo } from '../../bruecke/velmo.ts';
import type { Clipbeilage, Exportausgabe } from '../../lib/export/nutzlast.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Filmstand } from './filmstand.ts';

/** What is to be exported, and how. */
export interface Exportauftrag {
  projekt: Filmstand;
  output: Exportausgabe;
}

/** What a step works with: the order, the folder for what it draws, and ways to say how far it is. */
export interface Zeichenauftrag extends Exportauftrag {
  velmo: Velmo;
  ordner: string;
  signal: AbortSignal;
  /** The frame that it has reached. */
  melden: (frame: number, von: number) => void;
  /** What it does that has no frames. */
  sagen: (was: string, prozent: number) => void;
}

/** Something that FFmpeg can't draw by itself: the page draws it clip by clip before the film is made. */
export interface Vorbereitungsschritt {
  /** What the user reads meanwhile, and the beginning of the sentence when it fails. */
  text: string;
  fehler: string;
  /** What it counts; missing for the pictures that it draws. */
  zaehlt?: string;
  betrifft: (clip: Clip, projekt: Projekt) => boolean;
  tun: (clip: Clip, auftrag: Zeichenauftrag) => Promise<Clipbeilage>;
}
