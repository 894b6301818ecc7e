import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';

/** How far a cut must stand out over the usual motion, unless a caller says otherwise. */
const SZENEN_EMPFINDLICH = 3.2;
/** Shortest time between two cuts, in seconds. */
const SZENEN_ABSTAND = 0.4;

/** How far a cut must stand out over its neighbours; a camera move rises slowly and stays high. */
const HERAUS = 1.8;
/** Median below which a picture counts as still: every noise would be a cut there. */
const STANDBILD = 0.4;

/** Times of the hard cuts, found in the mean change from each sampled picture to the next. */
export function szenenAusBewegung(
  staerken: readonly number[],
  fps: number,
  empfindlich: number = SZENEN_EMPFINDLICH,
  mindestAbstand: number = SZENEN_ABSTAND,
): Sekunden<'abschnitt'>[] {
  // The median, because one hard cut must not raise the threshold above the others.
  const median = staerken.toSorted((a, b) => a - b)[Math.floor(staerken.length / 2)] ?? 0;
  if (staerken.length < 3 || median < STANDBILD) return [];

  const schnitte: Sekunden<'abschnitt'>[] = [];
  // The first change has no predecessor to stand out from, and a range begins with a cut anyway.
  for (let i = 2; i < staerken.length; i += 1) {
    const zeit = (i + 1) / fps;
    const staerke = staerken[i]!;
    const sticht = staerke >= HERAUS * staerken[i - 1]! && staerke >= HERAUS * (staerken[i + 1] ?? 0);
    const frei = zeit - (schnitte.at(-1) ?? Number.NEGATIVE_INFINITY) >= mindestAbstand;
    if (staerke >= median * empfindlich && sticht && frei) schnitte.push(zeit);
  }
  return schnitte.map(aufMillisekunden);
}
