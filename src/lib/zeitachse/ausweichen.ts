import type { Clip, Spur } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { belegungVon, spurFinden, spurFrei } from './platzierung.ts';
import type { Zeitkarte } from './zeitkarte.ts';

/** A clip at its new place, with the map that led it there. */
export interface Gesetzt {
  clip: Clip;
  karte: Zeitkarte;
}

/**
 * Puts titles, stickers and subtitles on a free track above their own where they would now lie on clips that moved
 * otherwise. Clips that moved alike stand to each other as before.
 */
export function ausgewichene(
  tracks: readonly Spur[],
  gesetzte: readonly Gesetzt[],
): { neue: Spur[]; clips: Clip[] } {
  const clips = gesetzte.map(({ clip }) => clip);
  const karten = new Map<string, Zeitkarte>();
  const gemischte = new Set<string>();
  for (const { clip, karte } of gesetzte) {
    const erste = karten.get(clip.trackId) ?? karte;
    if (erste === karte) karten.set(clip.trackId, karte);
    else gemischte.add(clip.trackId);
  }
  if (!gemischte.size) return { neue: [], clips };

  const belegung = (liste: readonly Clip[]) => belegungVon({ tracks: [...tracks], clips: [...liste] });
  const darauf = gesetzte.filter(({ clip }) => gemischte.has(clip.trackId));
  const gruppen = Array.from(new Set(darauf.map(({ karte }) => karte)), (karte) => ({
    karte,
    belegung: belegung(darauf.filter((einer) => einer.karte === karte).map(({ clip }) => clip)),
  }));
  const imWeg = darauf.filter(
    ({ clip, karte }) =>
      clip.type !== 'media' &&
      gruppen.some(
        (andere) =>
          andere.karte !== karte && !spurFrei(andere.belegung, clip.trackId, clip.start, clipEnde(clip)),
      ),
  );
  if (!imWeg.length) return { neue: [], clips };

  const alle = belegung(clips);
  const verlegt = new Map(
    imWeg.map(({ clip }) => {
      const eigene = { wunschSpur: clip.trackId, eigeneSpur: clip.trackId };
      const platz = spurFinden(alle, { art: 'video', ...eigene, start: clip.start, dauer: clipDauer(clip) });
      return [clip, { ...clip, trackId: platz.spurId }];
    }),
  );
  return { neue: alle.neue, clips: clips.map((clip) => verlegt.get(clip) ?? clip) };
}
