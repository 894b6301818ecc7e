import { hatBild } from '../clip/bauen.ts';
import type { Projekt, Sequenz } from '../projekt/typen.ts';
import { spurNeu } from '../zeitachse/platzierung.ts';

/** A timeline in which every clip has its track. Without one nobody would see the clip, hear it or find it again. */
export function mitAllenSpuren<T extends Pick<Sequenz, 'tracks' | 'clips'>>(
  zeitachse: T,
  assets: Projekt['assets'],
): T {
  const tracks = [...zeitachse.tracks];
  for (const { trackId } of zeitachse.clips) {
    if (tracks.some(({ id }) => id === trackId)) continue;
    const nurTon = zeitachse.clips.every((clip) => {
      const medium = assets[clip.assetId ?? ''];
      return clip.trackId !== trackId || (clip.type === 'media' && medium && !hatBild(medium));
    });
    tracks.push({ ...spurNeu(tracks, nurTon ? 'audio' : 'video'), id: trackId });
  }
  return tracks.length > zeitachse.tracks.length ? { ...zeitachse, tracks } : zeitachse;
}
