import type { GradeWerte } from '../projekt/farbtypen.ts';
import { faktorWirkt, kurveNeutral, mischerWirkt } from './aktiv.ts';
import { anteil, type Farbe } from './farbe.ts';
import { lookAnwenden, saettigen } from './filmlook.ts';
import { LOOKS } from './filmlooks.ts';
import { gradeVoll, type VolleGradeWerte } from './gradewerte.ts';
import { hslkurven } from './hslkurven.ts';
import { baueKurve } from './kurve.ts';
import { type Farbschritt, primaerschritt, schattenUndLichter, weissabgleich } from './primaer.ts';
import { qualifierMaske } from './qualifier.ts';
import { farbtonzonen, helligkeitszonen } from './zonen.ts';

/** What a grade makes of a colour. */
export type Farbfunktion = (r: number, g: number, b: number) => Farbe;

function kurven({ kurven: { m, r, g, b } }: VolleGradeWerte): Farbschritt | null {
  const [alle, ...einzelne] = [m, r, g, b].map((punkte) => (kurveNeutral(punkte) ? null : baueKurve(punkte)));
  if (!alle && !einzelne.some(Boolean)) return null;
  return (farbe) => {
    for (let k = 0; k < 3; k++) {
      const eigene = einzelne[k];
      if (alle) farbe[k] = anteil(alle(farbe[k]!));
      if (eigene) farbe[k] = anteil(eigene(farbe[k]!));
    }
  };
}

function mischer(werte: VolleGradeWerte): Farbschritt | null {
  if (!mischerWirkt(werte)) return null;
  const { mischer: m, mono } = werte;
  return (farbe) => {
    const [r, g, b] = farbe;
    for (let k = 0; k < 3; k++) {
      const zeile = mono ? 0 : 3 * k;
      farbe[k] = anteil(m[zeile]! * r + m[zeile + 1]! * g + m[zeile + 2]! * b);
    }
  };
}

function filmlook({ look, lookStaerke }: VolleGradeWerte): Farbschritt | null {
  const gewaehlter = LOOKS.find(({ id }) => id === look);
  const staerke = Math.min(1.5, lookStaerke);
  if (!gewaehlter || staerke <= 0) return null;
  const ziel: Farbe = [0, 0, 0];
  return (farbe) => {
    for (let k = 0; k < 3; k++) ziel[k] = farbe[k]!;
    lookAnwenden(gewaehlter, ziel);
    for (let k = 0; k < 3; k++) farbe[k] = anteil(farbe[k]! + (ziel[k]! - farbe[k]!) * staerke);
  };
}

const farbintensitaet = ({ sat }: VolleGradeWerte): Farbschritt | null =>
  faktorWirkt(sat) ? (farbe) => saettigen(farbe, sat) : null;

/** Whoever follows these has nothing to do with colours beyond white. */
const decke: Farbschritt = (farbe) => {
  for (let k = 0; k < 3; k++) farbe[k] = anteil(farbe[k]!);
};

/**
 * Everything that a correction step can do to a colour, in its one order. Each gives null while it is at rest. The first
 * ones can bring back what a recording has beyond white.
 */
const HELLIGKEITEN = [weissabgleich, primaerschritt, schattenUndLichter, helligkeitszonen];
const FARBEN: readonly ((werte: VolleGradeWerte) => Farbschritt | null)[] = [
  kurven,
  farbtonzonen,
  mischer,
  hslkurven,
  filmlook,
  farbintensitaet,
];

/**
 * What one correction step makes of a colour, its window and its blurs left aside. With `nurAuswahl` it shows in grey
 * which colours it acts on. Colours beyond `hoechstens` are cut off.
 */
export function knotenFunktion(grade: GradeWerte, nurAuswahl = false, hoechstens = 1): Farbfunktion {
  const werte = gradeVoll(grade);
  const { qualifier } = werte;
  if (nurAuswahl)
    return (r, g, b) => {
      const grau = qualifier.an ? qualifierMaske(qualifier, r, g, b) : 1;
      return [grau, grau, grau];
    };
  const farben = FARBEN.map((stufe) => stufe(werte)).filter((stufe) => stufe !== null);
  const stufen = [
    ...HELLIGKEITEN.map((stufe) => stufe(werte, hoechstens)).filter((stufe) => stufe !== null),
    ...(hoechstens > 1 && farben.length ? [decke] : []),
    ...farben,
  ];
  return (r, g, b) => {
    const farbe: Farbe = [r, g, b];
    for (const stufe of stufen) stufe(farbe);
    if (!qualifier.an) return farbe;
    // The selection looks at the colour as it came in, not at the corrected one.
    const q = qualifierMaske(qualifier, Math.min(1, r), Math.min(1, g), Math.min(1, b));
    return [r + (farbe[0] - r) * q, g + (farbe[1] - g) * q, b + (farbe[2] - b) * q];
  };
}
