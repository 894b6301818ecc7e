import type { Clip, Marker, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { musikspuren } from './musikspuren.ts';

/** Seconds by which a marker may miss the beat on which it was set. */
const GENAU = 0.001;

/**
 * Markers after a change. They belong to the film, such as those of chapters, and go along with it; those on the beat of a
 * file stay on that beat.
 */
export function markerDanach(
  { markers, clips, assets }: Pick<Projekt, 'markers' | 'clips' | 'assets'>,
  film: (zeit: Sekunden<'film'>) => Sekunden<'film'>,
  versatz: (clip: Clip) => number,
): Marker[] {
  const musik = clips.filter(({ assetId }) => assets[assetId ?? '']?.beats?.length);
  return markers.map((marker) => {
    const { time } = marker;
    const traeger = musik.find((clip) => {
      if (time < clip.start || time > clipEnde(clip)) return false;
      const quelle = quellZeitBei(clip, time - clip.start);
      return assets[clip.assetId!]!.beats!.some((beat) => Math.abs(beat - quelle) < GENAU);
    });
    const neu = traeger ? time + versatz(traeger) : film(time);
    return neu === time ? marker : { ...marker, time: neu };
  });
}

/** Markers when some clips move together. Those of the film go along when all of it does, as for an intro. */
export function markerBeimVerschieben(
  projekt: Projekt,
  bewegte: ReadonlySet<string>,
  weite: number,
): Marker[] {
  const { tracks, clips } = projekt;
  const musik = musikspuren(projekt);
  const bleibende = new Set(tracks.filter(({ locked, id }) => locked || musik.has(id)).map(({ id }) => id));
  const alles =
    bewegte.size > 1 && clips.every(({ id, trackId }) => bewegte.has(id) || bleibende.has(trackId));
  // Only markers on the beats of moved music go along: others needn't be looked for at every movement of the pointer.
  return markerDanach(
    alles ? projekt : { ...projekt, clips: clips.filter(({ id }) => bewegte.has(id)) },
    (zeit) => (alles ? Math.max(0, zeit + weite) : zeit),
    ({ id }) => (bewegte.has(id) ? weite : 0),
  );
}
