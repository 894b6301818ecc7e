import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { clipsBei } from './spurclips.ts';

/** Seconds by which a clip counts as begun and as ended before its time, so that rounding leaves no gap. */
const VORLAUF = 0.0001;

/** Overlaps up to this many seconds come from rounding; the clips still lie side by side. */
export const EBENEN_TOLERANZ = 0.005;

/** Whether a clip lies under a time and is switched on. */
export function liegtUnter(clip: Clip, zeit: Sekunden<'film'>): boolean {
  return !clip.disabled && clip.start <= zeit + VORLAUF && zeit + VORLAUF < clipEnde(clip);
}

/**
 * The one drawing order of a track's clips, the lowest first: a clip covers those that begin before it. Of clips
 * that begin together the later one in the project is on top.
 */
export function inZeichenfolge<T extends Pick<Clip, 'start'>>(spurClips: readonly T[]): T[] {
  return spurClips.toSorted((a, b) => a.start - b.start);
}

/** All clips of a track under a time in drawing order. */
export function clipsUnterKopf(
  { clips }: Pick<Projekt, 'clips'>,
  spurId: string,
  zeit: Sekunden<'film'>,
): Clip[] {
  return clipsBei(clips, spurId, zeit + VORLAUF).filter((clip) => !clip.disabled);
}

/**
 * A track's clips as layers without overlaps, the lowest layer first and each in order of time. Laid over each
 * other they give the drawing order: a clip lies above every one that it covers.
 */
export function ebenen(spurClips: readonly Clip[], toleranz = EBENEN_TOLERANZ): Clip[][] {
  const stapel: Clip[][] = [];
  for (const clip of inZeichenfolge(spurClips)) {
    const verdeckte = stapel.findLastIndex((ebene) => clipEnde(ebene.at(-1)!) > clip.start + toleranz);
    const ebene = stapel[verdeckte + 1];
    if (ebene) ebene.push(clip);
    else stapel.push([clip]);
  }
  return stapel;
}

/** Seconds into a clip at which it is shown: its first frame is often black. */
const HINEIN = 0.2;

/** The time at which a clip is shown to somebody who picks it. */
export const vorzeigezeit = (clip: Clip): Sekunden<'film'> =>
  clip.start + Math.min(HINEIN, clipDauer(clip) / 2);

/** Where the playhead shows a clip: where it is, if that is on it. */
export const kopfAuf = (clip: Clip, playhead: Sekunden<'film'>): Sekunden<'film'> =>
  clip.start <= playhead && playhead < clipEnde(clip) ? playhead : vorzeigezeit(clip);
