import type { Clip, Projekt } from '../projekt/typen.ts';
import { belegungVon, hindernis } from './platzierung.ts';

/**
 * Finds the track whose film is meant by a title or subtitle at a time: the lowest one that plays a video then, else
 * shows a still, else has anything. In a project without pictures it is the first one with sound.
 */
export function filmspurSuche({
  tracks,
  clips,
  assets,
}: Pick<Projekt, 'tracks' | 'clips' | 'assets'>): (zeit: number) => string | undefined {
  const medien = clips.filter(({ type }) => type === 'media');
  const istBild = ({ assetId }: Clip) => assets[assetId ?? '']?.kind === 'image';
  const belegungen = [medien.filter((clip) => !istBild(clip)), medien].map((liste) =>
    belegungVon({ tracks, clips: liste }),
  );
  const belegt = new Set(medien.map(({ trackId }) => trackId));
  const spuren = tracks
    .filter(({ id, hidden }) => belegt.has(id) && !hidden)
    .sort((a, b) => a.index - b.index);
  const mitBild = spuren.filter(({ kind }) => kind === 'video');
  const moegliche = mitBild.length ? mitBild : spuren;
  return (zeit) => {
    for (const belegung of belegungen) {
      const spur = moegliche.find(({ id }) => hindernis(belegung, id, zeit, zeit + 0.001));
      if (spur) return spur.id;
    }
    return moegliche[0]?.id;
  };
}
