import { begrenzt } from '../begrenzt.ts';
import { faktorWirkt } from './aktiv.ts';
import { anteil, type Farbe, luma } from './farbe.ts';
import type { VolleGradeWerte } from './gradewerte.ts';

/** One thing that a correction step does to a colour, in place. */
export type Farbschritt = (farbe: Farbe) => void;

const KANAELE = ['r', 'g', 'b'] as const;

/** Exponent for an amount of gamma. */
export const mittelton = (gamma: number): number => 2 ** (-1.5 * gamma);

/** Balances the white between warm and cold, green and magenta. */
export function weissabgleich({ primaer: { temp, toenung } }: VolleGradeWerte): Farbschritt | null {
  if (!temp && !toenung) return null;
  const faktoren = [1 + 0.2 * temp + 0.06 * toenung, 1 - 0.14 * toenung, 1 - 0.2 * temp + 0.06 * toenung];
  return (farbe) => {
    for (let k = 0; k < 3; k++) farbe[k]! *= faktoren[k]!;
  };
}

/** Offset, black, white, contrast, soft ends and gamma of each channel. Only up to `hoechstens` colours stay apart. */
export function primaerschritt(
  { lift, gamma, gain, offset, primaer, softclip }: VolleGradeWerte,
  hoechstens: number,
): Farbschritt {
  const kanaele = KANAELE.map((k) => ({
    versatz: offset.m + offset[k],
    schwarz: lift.m + lift[k],
    weiss: 1 + gain.m + gain[k],
    exponent: mittelton(gamma.m + gamma[k]),
  }));
  const { kontrast, drehpunkt } = primaer;
  const mitKontrast = faktorWirkt(kontrast);
  // Beyond these values the ends are bent instead of cut.
  const oben = 1 - 0.35 * anteil(softclip.hoch);
  const unten = 0.25 * anteil(softclip.tief);
  // In a cube green and blue stay the same for whole rows.
  const zuletzt: Farbe = [Number.NaN, Number.NaN, Number.NaN];
  const ergebnis: Farbe = [0, 0, 0];
  return (farbe) => {
    for (let k = 0; k < 3; k++) {
      if (farbe[k] === zuletzt[k]) {
        farbe[k] = ergebnis[k]!;
        continue;
      }
      zuletzt[k] = farbe[k]!;
      const { versatz, schwarz, weiss, exponent } = kanaele[k]!;
      let x = schwarz + (farbe[k]! + versatz) * (weiss - schwarz);
      if (mitKontrast) x = drehpunkt + (x - drehpunkt) * kontrast;
      if (x > oben && oben < 1) x = oben + (1 - oben) * (1 - Math.exp((oben - x) / (1 - oben)));
      if (x < unten) x = unten * Math.exp((x - unten) / unten);
      x = begrenzt(x, 0, hoechstens);
      farbe[k] = ergebnis[k] = exponent === 1 ? x : x ** exponent;
    }
  };
}

/** Lifts or lowers the shadows and the highlights. */
export function schattenUndLichter(
  { primaer: { schatten, lichter } }: VolleGradeWerte,
  hoechstens: number,
): Farbschritt | null {
  if (!schatten && !lichter) return null;
  return (farbe) => {
    const y = Math.min(1, luma(farbe));
    const hub = 0.3 * schatten * (1 - y) ** 3 + 0.3 * lichter * y ** 3;
    for (let k = 0; k < 3; k++) farbe[k] = begrenzt(farbe[k]! + hub, 0, hoechstens);
  };
}
