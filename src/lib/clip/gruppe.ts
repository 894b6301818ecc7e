import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { belegungVon, spurFinden } from '../zeitachse/platzierung.ts';

/** Start and track of some clips by clip id. */
export type Plaetze = ReadonlyMap<string, Pick<Clip, 'start' | 'trackId'>>;

/**
 * The project after some clips moved together by `versatz`, seen from where they stood before. The move
 * stops when the earliest one reaches 0. Clips on locked tracks stay, and the others make way for them.
 */
export function gruppeVerschieben(projekt: Projekt, vorher: Plaetze, versatz: number): Projekt {
  const { tracks, clips } = projekt;
  const spuren = new Map(tracks.map((spur) => [spur.id, spur]));
  const bewegt = (clip: Clip) => vorher.has(clip.id) && !spuren.get(clip.trackId)?.locked;
  const weite = Math.max(versatz, -Math.min(...Array.from(vorher.values(), (platz) => platz.start)));
  const belegung = belegungVon(
    projekt,
    clips.filter(bewegt).map((clip) => clip.id),
  );

  const neueClips = clips.map((clip) => {
    const platz = vorher.get(clip.id);
    if (!platz || !bewegt(clip)) return clip;
    const { spurId, start } = spurFinden(belegung, {
      art: spuren.get(clip.trackId)?.kind ?? 'video',
      wunschSpur: platz.trackId,
      eigeneSpur: platz.trackId,
      start: platz.start + weite,
      dauer: clipDauer(clip),
    });
    return { ...clip, trackId: spurId, start };
  });
  return { ...projekt, tracks: [...tracks, ...belegung.neue], clips: neueClips };
}
