import type { Farbfenster, GradeWerte } from '../projekt/farbtypen.ts';
import type { Sekunden } from '../sekunden.ts';
import { anteil } from './farbe.ts';
import { ergaenzt, gradeVoll } from './gradewerte.ts';
import { type Fensterfeld, pfadFeld, pfadPunktSetzen } from './pfad.ts';

/** A window with every field filled in. */
export type VollesFenster = Required<Farbfenster>;

/** The window that a correction step starts from. Lengths are shares of the cropped picture. */
export const FENSTER_STANDARD: Readonly<VollesFenster> = {
  an: false,
  form: 'kreis',
  x: 0.5,
  y: 0.5,
  b: 0.45,
  h: 0.55,
  drehung: 0,
  weich: 0.35,
  invert: false,
  verlauf: [],
};

/** How a step's window and its selection of colours limit it together. */
export const VERBUND_ARTEN = [
  { id: 'und', name: 'Und', hilfe: 'Nur dort, wo Fenster UND Farbauswahl zutreffen.' },
  { id: 'oder', name: 'Oder', hilfe: 'Überall, wo eines von beiden zutrifft.' },
  { id: 'abziehen', name: 'Abziehen', hilfe: 'Im Fenster — aber nicht dort, wo die Farbauswahl greift.' },
] as const;

/** Completes a stored window. */
export function fensterVoll(fenster?: Farbfenster | null): VollesFenster {
  return ergaenzt(FENSTER_STANDARD, fenster);
}

/** Middle of a window at a clip time: on its tracked path if it has one. */
export function fensterPosition(fenster: VollesFenster, zeit: Sekunden<'clip'>): { x: number; y: number } {
  const { x, y } = fensterFeld(fenster, zeit);
  return { x, y };
}

/** The same with what it covers besides, where its subject may be at other places, too. */
function fensterFeld({ x, y, verlauf }: VollesFenster, zeit: Sekunden<'clip'>): Fensterfeld {
  return verlauf.length ? pfadFeld(verlauf, zeit) : { x, y, b: 0, h: 0 };
}

/** What has to be written into a window to move its middle at a clip time. */
export function fensterPunktSetzen(
  fenster: Farbfenster,
  zeit: Sekunden<'clip'>,
  x: number,
  y: number,
): Pick<Farbfenster, 'x' | 'y' | 'verlauf'> {
  const { verlauf } = fenster;
  return verlauf?.length ? { x, y, verlauf: pfadPunktSetzen(verlauf, zeit, x, y) } : { x, y };
}

/** The same with only one of its coordinates: the other one stays where the window is at that time. */
export function mitteSetzen(
  fenster: VollesFenster,
  zeit: Sekunden<'clip'>,
  neu: { x?: number; y?: number } = {},
): Pick<Farbfenster, 'x' | 'y' | 'verlauf'> {
  const { x, y } = { ...fensterPosition(fenster, zeit), ...neu };
  return fensterPunktSetzen(fenster, zeit, x, y);
}

/** A window at one moment, ready to be computed for each pixel. */
export interface Fensterform {
  x: number;
  y: number;
  /** Half its width and height, in shares of the picture. */
  a: number;
  e: number;
  cos: number;
  sin: number;
  /** Share of the radius up to which the window counts in full. */
  innen: number;
  eckig: boolean;
  invert: boolean;
}

/** The shape of a window at a clip time. */
export function fensterform(fenster: VollesFenster, zeit: Sekunden<'clip'>): Fensterform {
  const winkel = (fenster.drehung * Math.PI) / 180;
  const [cos, sin] = [Math.cos(winkel), Math.sin(winkel)];
  const { x, y, b, h } = fensterFeld(fenster, zeit);
  const [a, e] = [Math.max(0.005, fenster.b / 2), Math.max(0.005, fenster.h / 2)];
  // What is left out of an inverted window must stay so: it never grows. A picture is hardly twice as wide as high.
  const weiter = fenster.invert ? 0 : 0.5;
  const [mehrA, mehrE] = [
    weiter * (Math.abs(cos) * b + 2 * Math.abs(sin) * h),
    weiter * (2 * Math.abs(sin) * b + Math.abs(cos) * h),
  ];
  const rand = Math.min(1, Math.max(0.02, fenster.weich)) * Math.min(a / (a + mehrA), e / (e + mehrE));
  return {
    x,
    y,
    a: a + mehrA,
    e: e + mehrE,
    cos,
    sin,
    innen: 1 - rand,
    // Only a rectangle covers the way from one corner to the other.
    eckig: fenster.form === 'rechteck' || mehrA + mehrE > 0,
    invert: fenster.invert,
  };
}

/** How much a window counts at each pixel of a picture at a clip time, row by row, from 0 to 1. */
export function fensterMaske(
  fenster: VollesFenster,
  breite: number,
  hoehe: number,
  zeit: Sekunden<'clip'>,
): Float32Array {
  const { x, y, a, e, cos, sin, innen, eckig, invert } = fensterform(fenster, zeit);
  // Both ways count in heights of the picture, so that a turn is one on the screen.
  const seiten = breite / hoehe;
  const maske = new Float32Array(breite * hoehe);
  for (let j = 0, k = 0; j < hoehe; j++) {
    const dy = (j + 0.5) / hoehe - y;
    for (let i = 0; i < breite; i++, k++) {
      const dx = ((i + 0.5) / breite - x) * seiten;
      const u = (dx * cos + dy * sin) / (a * seiten);
      const v = (dy * cos - dx * sin) / e;
      const abstand = eckig ? Math.max(Math.abs(u), Math.abs(v)) : Math.sqrt(u * u + v * v);
      const w = anteil((1 - abstand) / (1 - innen));
      const gewicht = w * w * (3 - 2 * w);
      maske[k] = invert ? 1 - gewicht : gewicht;
    }
  }
  return maske;
}

/** What a step with a window does inside it, and what it does to the whole picture beforehand. */
export function fensterTeilen(werte: GradeWerte): { innen: GradeWerte; aussen: GradeWerte | null } {
  const { fenster, qualifier, maskeVerbund } = gradeVoll(werte);
  if (!fenster?.an || !qualifier.an || maskeVerbund === 'und') return { innen: werte, aussen: null };
  const mitAuswahl = (felder: Partial<typeof qualifier>) => ({
    ...werte,
    qualifier: { ...qualifier, ...felder },
  });
  if (maskeVerbund === 'abziehen') return { innen: mitAuswahl({ invert: !qualifier.invert }), aussen: null };
  return { innen: mitAuswahl({ an: false }), aussen: werte };
}
