/** How good a picture is: sharp, and neither blown out nor crushed. */
export interface Bildguete {
  /** 0 to 1. */
  schaerfe: number;
  /** Shares of pixels that are nearly white, and nearly black. */
  ausgebrannt: number;
  abgesoffen: number;
  /** 0 to 1. */
  helligkeit: number;
}

/** Below this a picture counts as unsharp. */
export const UNSCHARF_UNTER = 0.3;
/** A larger share of blown-out or crushed pixels is a fault. */
export const BELICHTUNG_ANTEIL = 0.08;

/** A picture's brightness from 0 to 1, row by row. */
export interface Helligkeitsbild {
  grau: Float32Array;
  b: number;
  h: number;
}

/** How much neighbouring pixels differ from each other: what is out of focus has no edges. */
export function laplaceVarianz(grau: ArrayLike<number>, b: number, h: number): number {
  let [summe, quadrate, anzahl] = [0, 0, 0];
  for (let y = 1; y < h - 1; y++)
    for (let x = 1; x < b - 1; x++) {
      const i = y * b + x;
      const wert = 4 * grau[i]! - grau[i - 1]! - grau[i + 1]! - grau[i - b]! - grau[i + b]!;
      summe += wert;
      quadrate += wert * wert;
      anzahl++;
    }
  return anzahl ? quadrate / anzahl - (summe / anzahl) ** 2 : 0;
}

export function bildGueteAus({ grau, b, h }: Helligkeitsbild): Bildguete {
  const varianz = laplaceVarianz(grau, b, h);
  let [hell, dunkel, summe] = [0, 0, 0];
  for (const wert of grau) {
    if (wert >= 0.98) hell++;
    if (wert <= 0.02) dunkel++;
    summe += wert;
  }
  const anzahl = grau.length || 1;
  return {
    schaerfe: varianz > 0 ? Math.min(1, Math.max(0, (Math.log10(varianz) + 4.5) / 3)) : 0,
    ausgebrannt: hell / anzahl,
    abgesoffen: dunkel / anzahl,
    helligkeit: summe / anzahl,
  };
}

/** So much a spot of a small picture gets brighter or darker when something moves there; noise and coding do less. */
const BEWEGT_AB = 0.04;

/** Whether something has moved from one small picture of a shot to the next, be it only a head. */
export const hatBewegung = (bilder: readonly Helligkeitsbild[]): boolean =>
  bilder.some(({ grau }, i) => bilder[i - 1]?.grau.some((wert, k) => Math.abs(wert - grau[k]!) > BEWEGT_AB));

/** The quality of a recording from some of its pictures; a short blur or flash between good ones doesn't hide. */
export function bildGueteZusammen(bilder: readonly (Bildguete | null)[]): Bildguete | null {
  const da = bilder.filter((bild) => bild !== null);
  if (!da.length) return null;
  const hoechster = (feld: keyof Bildguete) => Math.max(...da.map((bild) => bild[feld]));
  return {
    schaerfe: hoechster('schaerfe'),
    ausgebrannt: hoechster('ausgebrannt'),
    abgesoffen: hoechster('abgesoffen'),
    helligkeit: da.reduce((summe, { helligkeit }) => summe + helligkeit, 0) / da.length,
  };
}
