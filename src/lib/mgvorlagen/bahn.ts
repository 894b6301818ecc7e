import type { Keyframe } from '../projekt/typen.ts';

/** How a value gets from one keyframe to the next; without it, evenly. */
type Kurve = Pick<Keyframe, 'raus' | 'rein'>;

export const WEICH: Kurve = { raus: [0.42, 0], rein: [0.42, 0] };
export const AUSLAUFEND: Kurve = { rein: [0.42, 0] };
export const HEREIN: Kurve = { raus: [0.34, 0], rein: [0.42, 0] };
export const WACHSEN: Kurve = { raus: [0.2, 0], rein: [0.3, 0] };
export const SCHRUMPFEN: Kurve = { raus: [0.3, 0], rein: [0.2, 0] };
/** Goes beyond its goal and comes back. */
export const federnd = (raus: number, ueber: number): Kurve => ({ raus: [raus, 0], rein: [0.36, ueber] });

/** A keyframe list of times with their values, and between two of them the curve that leads from one to the other. */
export function bahn(...weg: ([t: number, v: number] | Kurve)[]): Keyframe[] {
  const liste: Keyframe[] = [];
  let rein: Keyframe['rein'];
  for (const stueck of weg) {
    if (Array.isArray(stueck)) {
      const [t, v] = stueck;
      liste.push({ t, v, ...(rein && { rein }) });
      rein = undefined;
    } else {
      const davor = liste.at(-1);
      if (davor && stueck.raus) davor.raus = stueck.raus;
      rein = stueck.rein;
    }
  }
  return liste;
}
