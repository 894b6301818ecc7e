import { begrenzt } from '../begrenzt.ts';
import { type Clipkante, kantenzeit } from '../clip/trimmen.ts';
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

/** An edge of a clip that was pulled outwards, and the time that the film gains there. */
export interface Zuwachs {
  clip: Clip;
  kante: Clipkante;
  dauer: number;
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

/** Seconds by which others may be cut beside an edge and still end or begin with it: a frame, and what was rounded. */
const BILDSPIEL = 0.045;

/** A time just inside the clip that gets longer. */
export function hinterKante({ clip, kante }: Omit<Zuwachs, 'dauer'>): number {
  const spiel = Math.min(BILDSPIEL, (clipEnde(clip) - clip.start) / 2);
  return kantenzeit(clip, kante) + (kante === 'left' ? spiel : -spiel);
}

/** By how much a moment comes later then: what ends at the end of such a clip still does, and what begins with it. */
const gewinn = (zuwachs: Zuwachs, zeit: number): number => (zeit >= hinterKante(zuwachs) ? zuwachs.dauer : 0);

/**
 * Where the film's times go when it loses some stretches, which are in order, some of its clips change their tempo, and it
 * gains time at an edge.
 */
export function zeitkarte(
  luecken: readonly Spanne[],
  tempowechsel: readonly Tempowechsel[],
  zuwachs?: Zuwachs,
): Zeitkarte {
  const summen = [0];
  for (const { start, ende } of luecken) summen.push(summen.at(-1)! + ende - start);
  return (zeit) => {
    const davor = anzahlVor(luecken, zeit);
    const entfallen = summen[davor]! - Math.max(0, (luecken[davor - 1]?.ende ?? zeit) - zeit);
    const geblieben = zeit - entfallen + (zuwachs ? gewinn(zuwachs, zeit) : 0);
    return tempowechsel.reduce((neu, einer) => neu + verzug(einer, zeit), geblieben);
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
