import type { Projekt } from '../projekt/typen.ts';
import { klingtNachRede } from '../ton/rede.ts';
import { istMusikspur } from './masse.ts';

/**
 * The ids of the tracks that are in time with themselves: those that the user has set aside for music. One with a microphone of
 * a talk goes with the film, whatever it is called: a new project has a single other track for sound.
 */
export function musikspuren({
  tracks,
  clips,
  assets,
}: Pick<Projekt, 'tracks' | 'clips' | 'assets'>): ReadonlySet<string> {
  const ids = new Set(tracks.filter(istMusikspur).map(({ id }) => id));
  for (const { trackId, assetId } of clips) {
    const medium = ids.has(trackId) ? assets[assetId ?? ''] : undefined;
    if (medium?.aufnahme && klingtNachRede(medium)) ids.delete(trackId);
  }
  return ids;
}
