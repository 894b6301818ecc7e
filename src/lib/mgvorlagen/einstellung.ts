import { stossenAneinander } from '../bild/uebergang.ts';
import { farbziel } from '../farbe/farbziel.ts';
import type { Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';

/** Seconds in which a name can come in, be read and go out again. */
const LESBAR = 3;

/**
 * Seconds that a name may stand from a time on: no longer than the shot shows whom it names. Cuts within one recording
 * don't end that, and where too little of it is left the name stays as long as it would.
 */
export function namensdauer(projekt: Projekt, zeit: Sekunden<'film'>, dauer: number): number {
  const film = farbziel({ project: projekt, selectedClipIds: [], playhead: zeit });
  if (!film) return dauer;
  let letzter = film;
  for (const clip of projekt.clips.toSorted((a, b) => a.start - b.start))
    if (clip.trackId === film.trackId && clip.assetId === film.assetId && stossenAneinander(letzter, clip))
      letzter = clip;
  const bleibt = clipEnde(letzter) - zeit;
  return bleibt < LESBAR ? dauer : Math.min(dauer, bleibt);
}
