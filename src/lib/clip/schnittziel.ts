import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { hauptfilm } from '../zeitachse/filmzeit.ts';
import { clipsMitIds } from './patchen.ts';

/** Those of some clips that are the film. What runs beside it loses the same pauses, and not its own. */
export function nurFilm(projekt: Projekt, clips: readonly Clip[]): readonly Clip[] {
  const film = hauptfilm({ ...projekt, clips: [...clips] });
  return film.length ? film : clips;
}

/**
 * The clips that the auto-cut works on: the selected ones, such as all pieces of a recording, else the longest of the film.
 * The longest of all is the music.
 */
export function schnittziele(projekt: Projekt, auswahl: readonly string[]): readonly Clip[] {
  const { clips, tracks, assets } = projekt;
  const laeuft = ({ type, assetId }: Clip) =>
    type === 'media' && (assets[assetId ?? '']?.kind ?? 'image') !== 'image';
  const gewaehlte = clipsMitIds(projekt, auswahl).filter(laeuft);
  if (gewaehlte.length) return nurFilm(projekt, gewaehlte);
  const bildspuren = new Set(tracks.filter(({ kind }) => kind === 'video').map(({ id }) => id));
  const medien = clips.filter((clip) => laeuft(clip) && !clip.disabled);
  const film = medien.filter(({ trackId }) => bildspuren.has(trackId));
  return (film.length ? film : medien).toSorted((a, b) => clipDauer(b) - clipDauer(a)).slice(0, 1);
}
