import type { Clip, Spur } from '../projekt/typen.ts';

/** Tells of each clip whether its track is locked. What lies there stays as it is. */
export function istGesperrt(tracks: readonly Spur[]): (clip: Pick<Clip, 'trackId'>) => boolean {
  const gesperrte = new Set(tracks.filter(({ locked }) => locked).map(({ id }) => id));
  return ({ trackId }) => gesperrte.has(trackId);
}
