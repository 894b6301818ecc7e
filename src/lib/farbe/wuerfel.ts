import type { GradeWerte } from '../projekt/farbtypen.ts';
import { anteil, jeKanal } from './farbe.ts';
import { gradeVoll } from './gradewerte.ts';
import { gradeFunktion } from './kette.ts';
import type { Farbfunktion } from './knotenfunktion.ts';
import type { Unschaerfe } from './unschaerfe.ts';

/**
 * What a grade makes of colours on an even grid: red, green and blue from 0 to 1 for each point, red running fastest.
 * Between the points colours are mixed.
 */
export type Farbwuerfel = Float32Array;

/** Points of a cube along each axis. */
export const WUERFEL_N = 33;

/** Points along each axis of a given cube. */
export const punkteJeAchse = (wuerfel: Float32Array): number => Math.round(Math.cbrt(wuerfel.length / 3));

type Kette = GradeWerte | readonly GradeWerte[];

/** The cube of what a function makes of colours. */
export function wuerfelAus(funktion: Farbfunktion, n = WUERFEL_N): Farbwuerfel {
  const wuerfel = new Float32Array(3 * n ** 3);
  let stelle = 0;
  for (let b = 0; b < n; b++)
    for (let g = 0; g < n; g++)
      for (let r = 0; r < n; r++) {
        const farbe = funktion(r / (n - 1), g / (n - 1), b / (n - 1));
        wuerfel[stelle++] = farbe[0];
        wuerfel[stelle++] = farbe[1];
        wuerfel[stelle++] = farbe[2];
      }
  return wuerfel;
}

/** Computes the cube of one or several correction steps. */
export const baueWuerfel = (kette: Kette, n = WUERFEL_N, nurAuswahl = false): Farbwuerfel =>
  wuerfelAus(gradeFunktion(kette, nurAuswahl), n);

/** Only at its end are colours cut off at white: the steps can bring back what lies beyond it. */
function wuerfelNach({ funktion }: Vorstufe, kette: Kette, nurAuswahl: boolean): Farbwuerfel {
  const grade = gradeFunktion(kette, nurAuswahl, Number.POSITIVE_INFINITY);
  return wuerfelAus((...farbe) => jeKanal(grade(...funktion(...farbe)), anteil));
}

/** Cubes after which the store begins anew. */
const SPEICHER_HOECHSTENS = 90;
const speicher = new Map<string, Farbwuerfel>();

/** What a cube can't hold. */
type Raeumliches = 'fenster' | 'maskeVerbund' | keyof Unschaerfe;

/** What comes before the correction steps in one cube with them, and a name by which it is known. */
export interface Vorstufe {
  name: string;
  funktion: Farbfunktion;
}

/** The cube of one or several correction steps, computed once for all who show them. Nobody may change it. */
export function wuerfelFuer(kette: Kette, nurAuswahl = false, davor?: Vorstufe): Farbwuerfel {
  const werte = ([kette].flat() as GradeWerte[]).map((schritt) => {
    const { fenster: _, maskeVerbund, weich, schaerfe, md, ...farbe } = gradeVoll(schritt);
    return farbe satisfies Omit<GradeWerte, Raeumliches>;
  });
  const name = (nurAuswahl ? 'M' : '') + (davor?.name ?? '') + JSON.stringify(werte);
  const bekannter = speicher.get(name);
  if (bekannter) return bekannter;
  const neuer = davor ? wuerfelNach(davor, kette, nurAuswahl) : baueWuerfel(kette, WUERFEL_N, nurAuswahl);
  if (speicher.size > SPEICHER_HOECHSTENS) speicher.clear();
  speicher.set(name, neuer);
  return neuer;
}

/** Runs the pixels of a picture (RGBA) through a cube, in place. Their opacity stays. */
export function wuerfelAufBild(
  pixel: Uint8ClampedArray,
  wuerfel: Float32Array,
  n = punkteJeAchse(wuerfel),
): void {
  const schritt = (n - 1) / 255;
  const [jeR, jeG, jeB] = [3, 3 * n, 3 * n * n];
  // The same for each of the 256 levels: the point below it, and how far it is from there to the next.
  const unten = new Uint8Array(256);
  const rest = new Float32Array(256);
  for (let wert = 0; wert < 256; wert++) {
    unten[wert] = Math.min(n - 2, Math.floor(wert * schritt));
    rest[wert] = wert * schritt - unten[wert]!;
  }
  for (let i = 0; i < pixel.length; i += 4) {
    const [r, g, b] = [pixel[i]!, pixel[i + 1]!, pixel[i + 2]!];
    const [fr, fg, fb] = [rest[r]!, rest[g]!, rest[b]!];
    const ecke = unten[r]! * jeR + unten[g]! * jeG + unten[b]! * jeB;
    for (let k = 0; k < 3; k++) {
      const a = ecke + k;
      const [c, d, e] = [a + jeG, a + jeB, a + jeG + jeB];
      const va = wuerfel[a]! + (wuerfel[a + jeR]! - wuerfel[a]!) * fr;
      const vc = wuerfel[c]! + (wuerfel[c + jeR]! - wuerfel[c]!) * fr;
      const vd = wuerfel[d]! + (wuerfel[d + jeR]! - wuerfel[d]!) * fr;
      const ve = wuerfel[e]! + (wuerfel[e + jeR]! - wuerfel[e]!) * fr;
      const vorne = va + (vc - va) * fg;
      pixel[i + k] = (vorne + (vd + (ve - vd) * fg - vorne) * fb) * 255;
    }
  }
}
