import type { Clip } from '../../../lib/projekt/typen.ts';
import { type Bahnmass, KACHEL_RAND } from '../../../lib/zeitachse/masse.ts';
import { kachelBreite } from './kachel.ts';

/** A rectangle over the lanes, in pixels from the start of the first one. */
export interface Auswahlrahmen {
  links: number;
  rechts: number;
  oben: number;
  unten: number;
}

/** The rectangle between two points. */
export function rahmenZwischen(a: { x: number; y: number }, b: { x: number; y: number }): Auswahlrahmen {
  return {
    links: Math.min(a.x, b.x),
    rechts: Math.max(a.x, b.x),
    oben: Math.min(a.y, b.y),
    unten: Math.max(a.y, b.y),
  };
}

/** Ids of the clips whose tiles the rectangle touches. */
export function clipsImRahmen(
  clips: readonly Clip[],
  bahnen: readonly Bahnmass[],
  rahmen: Auswahlrahmen,
  zoom: number,
): string[] {
  const getroffen = new Set(
    bahnen
      .filter(
        ({ oben, hoehe }) => rahmen.oben <= oben + hoehe - KACHEL_RAND && rahmen.unten >= oben + KACHEL_RAND,
      )
      .map(({ spur }) => spur.id),
  );
  return clips
    .filter((clip) => {
      const links = clip.start * zoom;
      return (
        getroffen.has(clip.trackId) &&
        rahmen.links <= links + kachelBreite(clip, zoom) &&
        rahmen.rechts >= links
      );
    })
    .map((clip) => clip.id);
}
