import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { clipMitId } from './finden.ts';

/** The clip that the auto-cut works on: the selected one, else the longest of the film. The longest of all is the music. */
export function schnittziel(
  { clips, tracks, assets }: Pick<Projekt, 'clips' | 'tracks' | 'assets'>,
  [gewaehlt]: readonly string[],
): Clip | undefined {
  const laeuft = ({ type, assetId }: Clip) =>
    type === 'media' && (assets[assetId ?? '']?.kind ?? 'image') !== 'image';
  const clip = gewaehlt && clipMitId(clips, gewaehlt);
  if (clip && laeuft(clip)) return clip;
  const bildspuren = new Set(tracks.filter(({ kind }) => kind === 'video').map(({ id }) => id));
  const medien = clips.filter(laeuft);
  const film = medien.filter(({ trackId }) => bildspuren.has(trackId));
  return (film.length ? film : medien).reduce<Clip | undefined>(
    (laengster, einer) => (laengster && clipDauer(laengster) >= clipDauer(einer) ? laengster : einer),
    undefined,
  );
}
