import { kfBereinigen } from '../../../lib/keyframes/karte.ts';
import type { KfFeld } from '../../../lib/keyframes/liste.ts';
import { vorlageAufAbschnitt } from '../../../lib/keyframes/tabelle.ts';
import type { Keyframe, KfKarte } from '../../../lib/projekt/typen.ts';
import type { Keyframeort } from './auswahl.ts';

/** Gives a segment a ready-made easing; null where that one has nothing to shape. */
export function abschnittFormen(kf: KfKarte, { feld, i }: Keyframeort, vorlage: string): KfKarte | null {
  const liste = kf[feld] ?? [];
  const neu = vorlageAufAbschnitt(liste, i, vorlage);
  return neu === liste ? null : { ...kf, [feld]: neu };
}

/** Lets every segment of the given properties start and land softly. */
export function allesWeich(kf: KfKarte, felder: readonly KfFeld[]): { kf: KfKarte; abschnitte: number } {
  const neu = { ...kf };
  let abschnitte = 0;
  for (const feld of felder) {
    const liste = kf[feld] ?? [];
    for (let i = liste.length - 2; i >= 0; i--) {
      neu[feld] = vorlageAufAbschnitt(neu[feld] ?? [], i, 'weich');
      abschnitte++;
    }
  }
  return { kf: neu, abschnitte };
}

/** Changes points that keep their places, each by the same rule. */
export function punkteFormen(
  kf: KfKarte,
  punkte: readonly Keyframeort[],
  formen: (liste: Keyframe[], i: number) => Keyframe[],
): KfKarte {
  const neu = { ...kf };
  for (const { feld, i } of punkte) neu[feld] = formen(neu[feld] ?? [], i);
  return neu;
}

/** Takes points away; nothing is left when they were the last. */
export function punkteLoeschen(kf: KfKarte, punkte: readonly Keyframeort[]): KfKarte | undefined {
  const neu = { ...kf };
  for (const feld of new Set(punkte.map((punkt) => punkt.feld))) {
    const weg = new Set(punkte.filter((punkt) => punkt.feld === feld).map(({ i }) => i));
    neu[feld] = kf[feld]?.filter((_, i) => !weg.has(i));
  }
  return kfBereinigen(neu);
}
