import { feldnamen } from '../datensatz.ts';
import type { Farbfenster, GradeWerte } from '../projekt/farbtypen.ts';

/** Position of a colour wheel; a channel's amount is the master `m` plus its own value. */
export interface Farbrad {
  r: number;
  g: number;
  b: number;
  m: number;
}

export type Kurvenpunkt = [x: number, y: number];

/** What a correction step consists of. */
export interface Gradefelder {
  lift: Farbrad;
  gamma: Farbrad;
  gain: Farbrad;
  offset: Farbrad;
  kurven: Record<'m' | 'r' | 'g' | 'b', Kurvenpunkt[]>;
  look: string | null;
  lookStaerke: number;
  sat: number;
  aus: boolean;
  primaer: typeof PRIMAER_NEUTRAL;
  /** Channel mixer: a row of shares in red, green and blue for each channel. With `mono` the first makes all three. */
  mischer: number[];
  mono: boolean;
  /** Curves over hue, saturation or lightness, by their kind. */
  hsl: Record<string, Kurvenpunkt[]>;
  /** How softly the picture runs into white and black. */
  softclip: { hoch: number; tief: number };
  /** The colours to which the step is limited. */
  qualifier: Farbauswahl;
  hdr?: HdrWerte;
  slice?: Farbscheibe[];
  fenster?: Farbfenster;
  /** How the window and the selected colours limit the step together. */
  maskeVerbund: string;
  /** It gets the same colours as the step before it, and their results are joined. */
  parallel: boolean;
  mischArt: string;
  mischAnteil: number;
  weich: number;
  schaerfe: number;
  /** Detail in the midtones. */
  md: number;
}

/** A correction step with every field filled in. */
export type VolleGradeWerte = GradeWerte & Gradefelder;

/** Wheels of the six luminance zones. */
export interface HdrWerte {
  zonen: Farbrad[];
  breite: number;
}

/** Changes to one hue: shift, saturation, lightness and density. */
export interface Farbscheibe {
  h: number;
  s: number;
  l: number;
  d: number;
}

/** Luminance zones of `hdr` and hues of `slice`. */
const ZONEN = 6;

export const RAD_NULL: Readonly<Farbrad> = { r: 0, g: 0, b: 0, m: 0 };
export const SLICE_NULL: Readonly<Farbscheibe> = { h: 0, s: 0, l: 0, d: 0 };
export const MISCHER_NEUTRAL: readonly number[] = [1, 0, 0, 0, 1, 0, 0, 0, 1];

export const PRIMAER_NEUTRAL = {
  temp: 0,
  toenung: 0,
  kontrast: 1,
  drehpunkt: 0.435,
  boost: 0,
  schatten: 0,
  lichter: 0,
  farbton: 0,
};

export const QUALIFIER_NEUTRAL = {
  an: false,
  farbton: 0.08,
  breite: 0.12,
  satMin: 0.15,
  satMax: 1,
  lumMin: 0.05,
  lumMax: 0.95,
  weich: 0.1,
  invert: false,
};

/** A selection of colours, to which a correction step can be limited. */
export type Farbauswahl = typeof QUALIFIER_NEUTRAL;

/** A stored part of a record; older projects lack fields or hold null in them. */
type Gespeichert<T> = { [K in keyof T]?: T[K] | null } | null | undefined;

/** A stored record over its base values; a field that holds null is missing. */
export function ergaenzt<T extends object>(standard: T, stand: Gespeichert<T>): T {
  const neu = { ...standard };
  for (const feld of feldnamen(standard)) neu[feld] = stand?.[feld] ?? standard[feld];
  return neu;
}

/** Six complete luminance zones. */
export function hdrVoll(hdr: Gespeichert<HdrWerte>): HdrWerte {
  return {
    zonen: Array.from({ length: ZONEN }, (_, i) => ergaenzt(RAD_NULL, hdr?.zonen?.[i])),
    breite: hdr?.breite ?? 1,
  };
}

/** Six complete hue entries. */
export function sliceVoll(slice: readonly Gespeichert<Farbscheibe>[] | null | undefined): Farbscheibe[] {
  return Array.from({ length: ZONEN }, (_, i) => ergaenzt(SLICE_NULL, slice?.[i]));
}

/** Completes a stored correction step; without one it gives the step that changes nothing. */
export function gradeVoll(grade?: GradeWerte | null): VolleGradeWerte {
  const stand = (grade ?? {}) as NonNullable<Gespeichert<VolleGradeWerte>>;
  const kurve = (kanal: 'm' | 'r' | 'g' | 'b'): Kurvenpunkt[] => {
    const punkte = stand.kurven?.[kanal];
    return punkte?.length
      ? punkte
      : [
          [0, 0],
          [1, 1],
        ];
  };
  return {
    lift: ergaenzt(RAD_NULL, stand.lift),
    gamma: ergaenzt(RAD_NULL, stand.gamma),
    gain: ergaenzt(RAD_NULL, stand.gain),
    offset: ergaenzt(RAD_NULL, stand.offset),
    kurven: { m: kurve('m'), r: kurve('r'), g: kurve('g'), b: kurve('b') },
    look: stand.look ?? null,
    lookStaerke: stand.lookStaerke ?? 1,
    sat: stand.sat ?? 1,
    aus: stand.aus === true,
    primaer: ergaenzt(PRIMAER_NEUTRAL, stand.primaer),
    mischer: stand.mischer?.length === MISCHER_NEUTRAL.length ? stand.mischer : [...MISCHER_NEUTRAL],
    mono: stand.mono === true,
    hsl: { ...stand.hsl },
    softclip: ergaenzt({ hoch: 0, tief: 0 }, stand.softclip),
    qualifier: ergaenzt(QUALIFIER_NEUTRAL, stand.qualifier),
    ...(stand.hdr && { hdr: hdrVoll(stand.hdr) }),
    ...(stand.slice && { slice: sliceVoll(stand.slice) }),
    ...(stand.fenster && { fenster: stand.fenster }),
    maskeVerbund: stand.maskeVerbund ?? 'und',
    parallel: stand.parallel ?? false,
    mischArt: stand.mischArt ?? 'misch',
    mischAnteil: stand.mischAnteil ?? 0.5,
    weich: stand.weich ?? 0,
    schaerfe: stand.schaerfe ?? 0,
    md: stand.md ?? 0,
  };
}
