import type { Projekt } from '../projekt/typen.ts';

/** Tracks with titles, subtitles or stickers and nothing else; keyframes need a line of their own. */
export function titelspuren({ tracks, clips }: Pick<Projekt, 'tracks' | 'clips'>): string[] {
  const belegt = new Set(clips.map(({ trackId }) => trackId));
  for (const { type, kf, trackId } of clips) if (type === 'media' || kf) belegt.delete(trackId);
  return tracks.filter(({ id }) => belegt.has(id)).map(({ id }) => id);
}
