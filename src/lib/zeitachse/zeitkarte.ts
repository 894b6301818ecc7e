import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { anzahlVor, BERUEHRUNG, type Spanne } from './platzierung.ts';

/** When that is seen and heard which was at a time of the film. What is gone collapses into the cut. */
export type Zeitkarte = (zeit: number) => number;

/** A clip before and after it got another tempo. */
export interface Tempowechsel {
  vorher: Clip;
  nachher: Clip;
}

/** The stretch of the film in which a clip plays. */
export const clipSpanne = (clip: Clip): Spanne => ({ start: clip.start, ende: clipEnde(clip) });

/** By how much a moment of the film comes later when one of its clips gets another tempo. */
function verzug({ vorher, nachher }: Tempowechsel, zeit: number): number {
  const ende = clipEnde(vorher);
  if (zeit <= vorher.start) return 0;
  // A clip that gets an old end back goes on behind its last moment, and what touches it comes after that.
  if (zeit >= ende - BERUEHRUNG) return clipEnde(nachher) - ende;
  const quelle = begrenzt(quellZeitBei(vorher, zeit - vorher.start), nachher.in, nachher.out);
  return nachher.start + quelleZuClipZeit(nachher, quelle) - zeit;
}

/** Where the film's times go when it loses some stretches, which are in order, and some of its clips change their tempo. */
export function zeitkarte(luecken: readonly Spanne[], tempowechsel: readonly Tempowechsel[]): Zeitkarte {
  const summen = [0];
  for (const { start, ende } of luecken) summen.push(summen.at(-1)! + ende - start);
  return (zeit) => {
    const davor = anzahlVor(luecken, zeit);
    const entfallen = summen[davor]! - Math.max(0, (luecken[davor - 1]?.ende ?? 0) - zeit);
    return tempowechsel.reduce((neu, einer) => neu + verzug(einer, zeit), zeit - entfallen);
  };
}

/** What is left of a stretch without others, which are in order. One without length parts it. */
export function spanneOhne({ start, ende }: Spanne, andere: readonly Spanne[]): Spanne[] {
  const rest: Spanne[] = [];
  let ab = start;
  for (let i = Math.max(0, anzahlVor(andere, start) - 1); i < andere.length && andere[i]!.start < ende; i++) {
    const andre = andere[i]!;
    if (andre.start > ab) rest.push({ start: ab, ende: andre.start });
    ab = Math.max(ab, andre.ende);
  }
  if (ab < ende) rest.push({ start: ab, ende });
  return rest;
}
