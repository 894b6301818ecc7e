/*
 * Clears the way for clips that must keep their place after a change. The predicate splits the
 * clips into fixed ones and ones that may yield; only the fixed ones decide who has to move, while
 * the new track is sought among all clips.
 */
import type { Clip, Spur } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { belegungVon, spurFinden, spurFrei } from './platzierung.ts';
import type { Verbleib } from './zurueckgeblieben.ts';

/** All clips after a change. Those that may make way go on a free track above their own where they would lie on others now. */
export function ausgewichene(
  tracks: readonly Spur[],
  verbleib: readonly Verbleib[],
  weicht: (einer: Verbleib) => boolean,
): { neue: Spur[]; clips: Clip[] } {
  const clips = verbleib.flatMap(({ danach }) => danach);
  const bewegte = verbleib.filter(weicht).flatMap(({ danach }) => danach);
  if (!bewegte.length) return { neue: [], clips };
  const belegung = (liste: readonly Clip[]) => belegungVon({ tracks: [...tracks], clips: [...liste] });
  // Two yielding clips that overlap each other do not count as in the way here.
  const feste = belegung(verbleib.flatMap((einer) => (weicht(einer) ? [] : einer.danach)));
  const imWeg = bewegte.filter((clip) => !spurFrei(feste, clip.trackId, clip.start, clipEnde(clip)));
  if (!imWeg.length) return { neue: [], clips };

  const alle = belegung(clips);
  const art = new Map(tracks.map(({ id, kind }) => [id, kind]));
  const verlegt = new Map(
    imWeg.map((clip) => {
      const { spurId } = spurFinden(alle, {
        art: art.get(clip.trackId)!,
        wunschSpur: clip.trackId,
        eigeneSpur: clip.trackId,
        start: clip.start,
        dauer: clipDauer(clip),
      });
      return [clip, { ...clip, trackId: spurId }];
    }),
  );
  // The lookup goes by object, so clips that stay are returned as the same objects in the same
  // order.
  return { neue: alle.neue, clips: clips.map((clip) => verlegt.get(clip) ?? clip) };
}
