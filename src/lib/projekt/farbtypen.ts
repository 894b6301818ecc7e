import type { Sekunden } from '../sekunden.ts';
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
  verlauf?: Pfadpunkt[];
}

/** Where the middle of a tracked window is at a clip time. */
export interface Pfadpunkt {
  t: Sekunden<'clip'>;
  x: number;
  y: number;
  /** By how much the window is wider and higher there, to cover all places at which its subject may be. */
  b?: number;
  h?: number;
  /** The subject couldn't be found for sure. */
  unsicher?: true;
  /** Where the path was here before somebody moved the window, as long as its further course doesn't follow that. */
  vorher?: [x: number, y: number];
}

/**
 * Who made a correction step; steps that were computed note by what, from which clip, and whether a hand has changed
 * them since.
 */
export interface Knotenherkunft {
  /** "ki" for a computed step, "manuell" for one made by hand, "vorlage" for one copied from another clip. */
  art: string;
  /** When it was computed. */
  zeit?: string;
  vonHandGeaendert?: boolean;
  werkzeug?: string;
  modellVersion?: string;
  /** Signature of the clip that was measured. */
  quelle?: string;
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
  t: Sekunden<'clip'>;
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
