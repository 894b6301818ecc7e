import { anteil, gewickelt } from './farbe.ts';
import type { Kurvenpunkt } from './gradewerte.ts';

/** Points closer to each other than this are one. */
const NAH = 0.0001;

/**
 * A curve through points that neither overshoots nor turns back between two of them. It keeps its height before the
 * first and after the last point.
 */
export function baueKurve(punkte: readonly Kurvenpunkt[]): (x: number) => number {
  const x: number[] = [];
  const y: number[] = [];
  for (const [px, py] of punkte.map(([a, b]) => [anteil(a), anteil(b)]).sort((a, b) => a[0]! - b[0]!)) {
    const stelle = x.length > 0 && px! - x.at(-1)! < NAH ? x.length - 1 : x.length;
    x[stelle] = px!;
    y[stelle] = py!;
  }
  const letzter = x.length - 1;
  if (letzter < 0) return (wert) => wert;
  if (letzter === 0) return () => y[0]!;

  const steigung = x.slice(1).map((ende, i) => (y[i + 1]! - y[i]!) / (ende - x[i]!));
  const tangente = x.map((_, i) => {
    const [davor, danach] = [steigung[i - 1] ?? steigung[i]!, steigung[i] ?? steigung[i - 1]!];
    return i > 0 && i < letzter && davor * danach <= 0 ? 0 : (davor + danach) / 2;
  });
  steigung.forEach((m, i) => {
    if (m === 0) {
      tangente[i] = tangente[i + 1] = 0;
      return;
    }
    const laenge = Math.hypot(tangente[i]! / m, tangente[i + 1]! / m);
    if (laenge <= 3) return;
    tangente[i]! *= 3 / laenge;
    tangente[i + 1]! *= 3 / laenge;
  });

  return (wert) => {
    if (wert <= x[0]!) return y[0]!;
    if (wert >= x[letzter]!) return y[letzter]!;
    let i = 0;
    while (x[i + 1]! < wert) i++;
    const breite = x[i + 1]! - x[i]!;
    const u = (wert - x[i]!) / breite;
    const u2 = u * u;
    const u3 = u2 * u;
    return (
      (2 * u3 - 3 * u2 + 1) * y[i]! +
      (u3 - 2 * u2 + u) * breite * tangente[i]! +
      (3 * u2 - 2 * u3) * y[i + 1]! +
      (u3 - u2) * breite * tangente[i + 1]!
    );
  };
}

/** A curve over the hues (in turns) that goes on smoothly from the last to the first; 0.5 without points. */
export function baueKreisKurve(punkte: readonly Kurvenpunkt[]): (farbton: number) => number {
  if (!punkte.length) return () => 0.5;
  // The middle one of three turns has neighbours on both sides.
  const kurve = baueKurve(
    [0, 1, 2].flatMap((runde) => punkte.map(([x, y]): Kurvenpunkt => [(x + runde) / 3, y])),
  );
  return (farbton) => kurve((gewickelt(farbton) + 1) / 3);
}
