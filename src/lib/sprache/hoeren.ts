import type { Fuellstelle } from './fuellstellen.ts';
import type { Sprachzeile } from './zeilen.ts';

/** What a recogniser is asked about speech, and what it answers. */

export interface Hoerwahl {
  /** Code such as "de"; "auto" or nothing lets the model find out. */
  sprache?: string;
}

export interface Zeilenwahl extends Hoerwahl {
  guete?: 'schnell' | 'genau';
  /** Characters that a cue holds at most. */
  maxZeichen?: number;
}

export interface Fuellwahl extends Hoerwahl {
  /** From 0 to 1; a greater one finds more sounds. */
  staerke?: number;
}

/** What is said in a range word by word. */
export interface Wortanalyse {
  woerter: Sprachzeile[];
  /** Who heard them; null when there are none. */
  modell: string | null;
  /** Filler words and held sounds. */
  fuell: Fuellstelle[];
}
