/** The eleven plain colour sliders of a clip. */
export interface Einfachlook {
  helligkeit: number;
  kontrast: number;
  saettigung: number;
  waerme: number;
  schaerfe: number;
  tint: number;
  lichter: number;
  tiefen: number;
  vignette: number;
  koernung: number;
  weich: number;
}

/** One correction step. Stored records may lack any field. */
export interface GradeWerte {
  fenster?: Farbfenster;
  [feld: string]: unknown;
}

/** A window that limits a correction step to a region. Missing fields have their default. */
export interface Farbfenster {
  an?: boolean;
  form?: 'kreis' | 'rechteck';
  x?: number;
  y?: number;
  b?: number;
  h?: number;
  drehung?: number;
  weich?: number;
  invert?: boolean;
  /** Tracked centre positions in clip time. */
  verlauf?: { t: number; x: number; y: number }[];
}

/** Who made a correction step; steps of a model note whether a hand has changed them since. */
export interface Knotenherkunft {
  art: string;
  zeit?: number;
  vonHandGeaendert?: boolean;
  [feld: string]: unknown;
}

/** A further correction step after the clip's first one. */
export interface Farbknoten {
  id: string;
  name: string;
  werte: GradeWerte;
  typ: string;
  version: number;
  aus: boolean;
  staerke: number;
  raum: string;
  herkunft: Knotenherkunft;
}

/** A whole grade at a clip time. In a clip that was cut, the neighbours of the cut stay outside its length. */
export interface Farbkeyframe {
  t: number;
  grade: GradeWerte | null;
  gradeKnoten: Farbknoten[];
}

/** How the colours of a file are to be read. */
export interface Quellfarbe {
  primaer: string;
  transfer: string;
  matrix: string;
  bereich: 'tv' | 'pc';
  bits: number;
  pixelSeite: number;
  drehung: number;
  aufgenommen: string | null;
  hdrMeta: { mastering: unknown; licht: unknown } | null;
  angenommen: string[];
  gamut?: string;
  vonHand?: true;
}

/** Working, display and output colour of a project. */
export interface Projektfarbe {
  arbeit: string;
  darstellung: string;
  ausgabe: string;
  ausgabeBereich: string;
}
