import type { Clip, Projekt } from '../projekt/typen.ts';
import { filmzeiten } from './filmzeit.ts';
import { istMusikspur } from './masse.ts';
import { belegen, type Spanne } from './platzierung.ts';
import { clipSpanne, spanneOhne, type Tempowechsel } from './zeitkarte.ts';

/**
 * What takes the place of clips, by their ids: the clip itself in another tempo, or pieces of it where they stood; none
 * where it goes.
 */
export type Ersatz = ReadonlyMap<string, readonly Clip[]>;

/** What a change does to the time of the film. */
export interface Filmwechsel {
  /** Stretches that are lost, in order: those of the film, and of music tracks with their own, by track. */
  luecken: readonly Spanne[];
  musikluecken: ReadonlyMap<string, readonly Spanne[]>;
  /** Clips that are the film and play at another tempo. */
  tempowechsel: readonly Tempowechsel[];
  /** What was deleted leaves its gap, since the film goes on beside it. */
  offen: boolean;
}

/** Some stretches and others in order; those that overlap are one. */
function vereint(spannen: readonly Spanne[], andere: readonly Spanne[]): Spanne[] {
  const alle = [...spannen];
  for (const { start, ende } of andere) belegen({ belegt: new Map([['', alle]]) }, '', start, ende);
  return alle;
}

/**
 * The film loses what is cut out of a clip. It loses the time of a clip that goes where nothing else was the film: who
 * deletes an insert doesn't mean the talk under it. Music is in time with itself, whatever the film does.
 */
export function filmwechsel(projekt: Projekt, ersatz: Ersatz): Filmwechsel {
  const musikspuren = new Set(projekt.tracks.filter(istMusikspur).map(({ id }) => id));
  const ausMusik = new Map<string, Spanne[]>();
  const ausClips: Spanne[] = [];
  const gehende = new Set<Clip>();
  const tempowechsel: Tempowechsel[] = [];
  for (const clip of projekt.clips) {
    const stuecke = ersatz.get(clip.id);
    if (!stuecke) continue;
    const [erstes] = stuecke;
    if (erstes?.id === clip.id) {
      if (filmzeiten(projekt, new Set([clip])).size) tempowechsel.push({ vorher: clip, nachher: erstes });
      continue;
    }
    const verlorene = spanneOhne(clipSpanne(clip), stuecke.map(clipSpanne));
    if (musikspuren.has(clip.trackId))
      ausMusik.set(clip.trackId, vereint(ausMusik.get(clip.trackId) ?? [], verlorene));
    else if (erstes) ausClips.push(...verlorene);
    else gehende.add(clip);
  }
  const luecken = vereint([], [...ausClips, ...[...filmzeiten(projekt, gehende).values()].flat()]);
  return {
    luecken,
    musikluecken: new Map(Array.from(ausMusik, ([id, eigene]) => [id, vereint(luecken, eigene)])),
    tempowechsel,
    offen: !luecken.length && [...gehende].some(({ type }) => type === 'media'),
  };
}
