import type { Clip, Projekt, Spur } from '../projekt/typen.ts';

/** Whether nothing of a track is heard: it is muted, or others are solo and it is not. */
export function spurStumm(spur: Spur | undefined, spuren: readonly Spur[]): boolean {
  if (!spur) return false;
  return spur.muted || (!spur.solo && spuren.some(({ solo }) => solo));
}

/** Tells of each clip whether it has sound that nothing silences. A hidden track is heard all the same. */
export function istHoerbar({ tracks, assets }: Pick<Projekt, 'tracks' | 'assets'>): (clip: Clip) => boolean {
  const spuren = new Set(tracks.filter((spur) => !spurStumm(spur, tracks)).map(({ id }) => id));
  return ({ type, disabled, muted, trackId, assetId }) =>
    type === 'media' &&
    !disabled &&
    !muted &&
    spuren.has(trackId) &&
    assets[assetId ?? '']?.hasAudio === true;
}
