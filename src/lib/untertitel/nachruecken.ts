import { trimmen } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';

/** Seconds that are left of a subtitle when it is still worth reading. */
const LESBAR = 0.2;

/**
 * Lets subtitles go along when parts of the film are deleted and the rest closes the gaps: those of the parts go,
 * later ones come as much earlier as the film does. The film is what lies on the lowest track with pictures.
 * Subtitles that share a track with other clips stay with those. `danach` is the timeline without the deleted clips.
 */
export function untertitelNachruecken(
  { tracks, clips }: Pick<Projekt, 'tracks' | 'clips'>,
  weg: ReadonlySet<string>,
  danach: readonly Clip[],
): Clip[] {
  const bilder = new Set(clips.filter(({ type }) => type === 'media').map(({ trackId }) => trackId));
  const film = tracks
    .filter(({ id, kind }) => kind === 'video' && bilder.has(id))
    .sort((a, b) => a.index - b.index)[0];
  const luecken = clips.filter(({ id, trackId }) => trackId === film?.id && weg.has(id));
  if (!luecken.length) return [...danach];

  const gemischt = new Set(clips.filter((clip) => !clip.istUntertitel).map(({ trackId }) => trackId));
  const gesperrt = new Set(tracks.filter(({ locked }) => locked).map(({ id }) => id));
  const frueher = (zeit: number) =>
    luecken.reduce(
      (rest, luecke) => rest - Math.min(clipDauer(luecke), Math.max(0, zeit - luecke.start)),
      zeit,
    );
  const vorher = new Map(clips.map((clip) => [clip.id, clip]));
  return danach.flatMap((clip) => {
    if (gemischt.has(clip.trackId) || gesperrt.has(clip.trackId)) return [clip];
    const alter = vorher.get(clip.id)!;
    const start = frueher(alter.start);
    const gekuerzt = clipDauer(alter) - (frueher(clipEnde(alter)) - start);
    if (gekuerzt < 0.001) return [{ ...alter, start }];
    if (clipDauer(alter) - gekuerzt < LESBAR) return [];
    return [{ ...trimmen(alter, undefined, 'right', -gekuerzt), start }];
  });
}
