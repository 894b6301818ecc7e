import type { Keyframe } from '../../../lib/projekt/typen.ts';
import { anfasserPunkte } from './kurve.ts';

/** Keyframes and the curves between them as SVG path data. Its beziers are the very ones that set the values. */
export function kurvenPfad(
  liste: readonly Keyframe[],
  x: (t: number) => number,
  y: (v: number) => number,
): string {
  return liste
    .map((punkt, i) => {
      const davor = liste[i - 1];
      if (!davor) return `M${x(punkt.t)} ${y(punkt.v)}`;
      if (davor.halt) return `H${x(punkt.t)}V${y(punkt.v)}`;
      const [t1, v1, t2, v2] = anfasserPunkte(davor, punkt);
      return `C${x(t1)} ${y(v1)} ${x(t2)} ${y(v2)} ${x(punkt.t)} ${y(punkt.v)}`;
    })
    .join('');
}

/** Values in rising order, each at least `abstand` above the one before and above `grenze`. */
function aufruecken(werte: readonly number[], abstand: number, grenze: number): number[] {
  let frei = grenze;
  return werte.map((wert) => {
    const lage = Math.max(wert, frei);
    frei = lage + abstand;
    return lage;
  });
}

const umgekehrt = (werte: readonly number[]) => werte.map((wert) => -wert).reverse();

/**
 * Moves labels apart that would cover each other. They keep their order, lie evenly around where they belong, and
 * stay between the two edges.
 */
export function auseinanderruecken(
  lagen: readonly number[],
  abstand: number,
  oben: number,
  unten: number,
): number[] {
  const eng = Math.min(abstand, (unten - oben) / Math.max(1, lagen.length - 1));
  const reihe = lagen.map((_, i) => i).sort((a, b) => lagen[a]! - lagen[b]!);
  const geordnet = reihe.map((i) => lagen[i]!);
  const hinunter = aufruecken(geordnet, eng, -Infinity);
  const hinauf = umgekehrt(aufruecken(umgekehrt(geordnet), eng, -Infinity));
  const mitte = hinunter.map((y, n) => (y + hinauf[n]!) / 2);
  const begrenzt = umgekehrt(aufruecken(umgekehrt(aufruecken(mitte, eng, oben)), eng, -unten));
  return lagen.map((_, i) => begrenzt[reihe.indexOf(i)]!);
}
