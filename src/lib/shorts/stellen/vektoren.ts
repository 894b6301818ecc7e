/** How near two vectors are, from -1 to 1; 0 when one says nothing. */
export function kosinus(a: ArrayLike<number>, b: ArrayLike<number>): number {
  const n = Math.min(a.length, b.length);
  let [produkt, aa, bb] = [0, 0, 0];
  for (let i = 0; i < n; i++) {
    produkt += a[i]! * b[i]!;
    aa += a[i]! ** 2;
    bb += b[i]! ** 2;
  }
  return aa && bb ? produkt / Math.sqrt(aa * bb) : 0;
}

export type Vektor = ArrayLike<number>;

/** The mean of vectors; null without any. */
export function mittelvektor(vektoren: readonly Vektor[]): Vektor | null {
  const [erster] = vektoren;
  if (!erster) return null;
  const summe = new Float32Array(erster.length);
  for (const vektor of vektoren)
    for (let i = 0; i < summe.length; i++) summe[i]! += vektor[i]! / vektoren.length;
  return summe;
}

/** Likeness of what may have no vector, from 0 to 1. */
export const naehe = (a: Vektor | null | undefined, b: Vektor | null | undefined): number =>
  a && b ? Math.max(0, kosinus(a, b)) : 0;
