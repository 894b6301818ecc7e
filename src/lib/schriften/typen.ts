/** One font file, as its name describes it. */
export interface Schriftschnitt {
  datei: string;
  name: string;
  gewicht: number;
  kursiv: boolean;
  groesse: number;
}

/** The font files that share a family name. */
export interface Schriftfamilie {
  familie: string;
  /** By weight, the upright face before the italic one. */
  schnitte: Schriftschnitt[];
  gewichte: number[];
  kursivDa: boolean;
}

/** A folder of font files that the user pointed the program at. */
export interface Schriftordner {
  pfad: string;
  da: boolean;
  anzahl: number;
}

/** The user's own fonts. */
export interface Schriftenstand {
  ordner: Schriftordner[];
  familien: Schriftfamilie[];
  anzahl: number;
}
