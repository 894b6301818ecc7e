import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { istMusikspur } from './masse.ts';
import { SPUR_TOLERANZ } from './platzierung.ts';
import { istGesperrt } from './sperre.ts';
import type { Zeitkarte } from './zeitkarte.ts';

/** A track whose later clips no longer stand where they stood to the rest of the film. */
export interface Zurueckgeblieben {
  spur: Spur;
  sekunden: number;
}

/** Seconds by which two tracks may differ and still run together. */
const GLEICHLAUF = 0.02;

/**
 * How far tracks fell behind the film, each by its worst clip; none when nothing has moved. `film` is the way that all of
 * them should have gone.
 */
export function zurueckgebliebene(
  { tracks, clips }: Projekt,
  ersatz: ReadonlyMap<string, readonly Clip[]>,
  film: Zeitkarte,
  danach: readonly Clip[],
): Zurueckgeblieben[] {
  const starts = new Map(danach.map(({ id, start }) => [id, start]));
  const bewegt = clips.some(({ id, start }) => start !== (starts.get(id) ?? start));
  if (!bewegt && ![...ersatz.values()].some(({ length }) => length)) return [];
  const gesperrt = istGesperrt(tracks);
  return tracks.flatMap((spur) => {
    const musik = istMusikspur(spur);
    const fehlt = clips.map((clip) => {
      const start = starts.get(clip.id);
      const folgt = clip.type === 'media' || gesperrt(clip);
      if (clip.trackId !== spur.id || ersatz.has(clip.id) || start === undefined || !folgt) return 0;
      // Music that runs on under a cut is in time with nothing.
      const zeit = (musik ? clip.start : clipEnde(clip)) + SPUR_TOLERANZ;
      return Math.abs(zeit - film.moment(zeit) - (clip.start - start));
    });
    const sekunden = Math.max(0, ...fehlt);
    return sekunden > GLEICHLAUF ? { spur, sekunden } : [];
  });
}
