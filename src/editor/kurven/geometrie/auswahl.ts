import type { KfFeld } from '../../../lib/keyframes/liste.ts';
import type { Keyframe } from '../../../lib/projekt/typen.ts';
import type { Kurve } from './kurve.ts';

/** A keyframe by its place in its list. The time tells when another one has come to stand there. */
export interface Keyframeort {
  feld: KfFeld;
  i: number;
  t: number;
}

/** What the user works on: points, and the segment that starts at a point. */
export interface Kurvenauswahl {
  punkte: readonly Keyframeort[];
  abschnitt: Keyframeort | null;
}

export const NICHTS_GEWAEHLT: Kurvenauswahl = { punkte: [], abschnitt: null };

export const gleicherPunkt = (a: Keyframeort, b: Keyframeort): boolean => a.feld === b.feld && a.i === b.i;

/** All points of the curves in sight. */
export const allePunkte = (kurven: readonly Kurve[]): Keyframeort[] =>
  kurven.flatMap(({ feld, liste }) => liste.map(({ t }, i) => ({ feld, i, t })));

/** The selection without what was deleted, undone or hidden since. */
export function geltendeAuswahl(
  kurven: readonly Kurve[],
  { punkte, abschnitt }: Kurvenauswahl,
): Kurvenauswahl {
  const liste = ({ feld }: Keyframeort) => kurven.find((kurve) => kurve.feld === feld)?.liste ?? [];
  const gilt = (punkt: Keyframeort) => liste(punkt)[punkt.i]?.t === punkt.t;
  return {
    punkte: punkte.filter(gilt),
    abschnitt: abschnitt && gilt(abschnitt) && abschnitt.i + 1 < liste(abschnitt).length ? abschnitt : null,
  };
}

/** The segment that starts at a point; the last point has the one that ends at it. */
export function abschnittAn(feld: KfFeld, liste: readonly Keyframe[], punkt: number): Keyframeort | null {
  const i = Math.min(punkt, liste.length - 2);
  const anfang = liste[i];
  return anfang ? { feld, i, t: anfang.t } : null;
}

/** The selection after a press on a point. A point of a group keeps the group; with `dazu` others join it. */
export function punktWaehlen(
  kurven: readonly Kurve[],
  { punkte }: Kurvenauswahl,
  { feld, i, t }: Keyframeort,
  dazu = false,
): Kurvenauswahl {
  const punkt = { feld, i, t };
  const liste = kurven.find((kurve) => kurve.feld === feld)?.liste ?? [];
  const andere = punkte.filter((einer) => !gleicherPunkt(einer, punkt));
  const gruppe = dazu || andere.length < punkte.length;
  return { punkte: gruppe ? [punkt, ...andere] : [punkt], abschnitt: abschnittAn(feld, liste, i) };
}

/** Names the chosen segment. */
export function abschnittName(
  kurven: readonly Kurve[],
  { abschnitt }: Pick<Kurvenauswahl, 'abschnitt'>,
): string | null {
  const kurve = kurven.find(({ feld }) => feld === abschnitt?.feld);
  return abschnitt && kurve ? `${kurve.name}, Abschnitt ${abschnitt.i + 1}` : null;
}

/** The curves from front to back. The one that the user works on covers the others, and the hand finds it first. */
export function vonVorn(
  kurven: readonly Kurve[],
  { abschnitt }: Pick<Kurvenauswahl, 'abschnitt'>,
): readonly Kurve[] {
  const vorne = kurven.find(({ feld }) => feld === abschnitt?.feld);
  return vorne ? [vorne, ...kurven.filter((kurve) => kurve !== vorne)] : kurven;
}
