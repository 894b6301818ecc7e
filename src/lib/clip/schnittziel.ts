import { sichtbareClips } from '../bild/filmclips.ts';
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
  const { clips, assets } = projekt;
  const laeuft = ({ type, assetId }: Clip) =>
    type === 'media' && (assets[assetId ?? '']?.kind ?? 'image') !== 'image';
  const gewaehlte = clipsMitIds(projekt, auswahl).filter(laeuft);
  if (gewaehlte.length) return nurFilm(projekt, gewaehlte);
  const film = sichtbareClips(projekt).filter(laeuft);
  return (film.length ? film : clips.filter((clip) => laeuft(clip) && !clip.disabled))
    .toSorted((a, b) => clipDauer(b) - clipDauer(a))
    .slice(0, 1);
}
