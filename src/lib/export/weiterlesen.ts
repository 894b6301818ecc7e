import type { Clip } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { hatTempoKurve } from '../tempo/zeiten.ts';

/** Seconds that are sooner read than jumped over: each opening of a long recording costs as much, and memory. */
const HOECHSTENS = 2;
/** Seconds by which a cut made by hand may be off. */
const SPIELRAUM = 0.02;

/**
 * Whether a clip comes soon after another one, in the film as in its file. A talk without its pauses is then opened and
 * decoded once for many cuts, not for each.
 */
export function liestWeiter(davor: Clip, clip: Clip): boolean {
  const luecken = [clip.start - clipEnde(davor), clip.in - davor.out];
  return (
    clip.assetId !== null &&
    clip.assetId === davor.assetId &&
    !hatTempoKurve(clip) &&
    luecken.every((luecke) => luecke >= -SPIELRAUM && luecke <= HOECHSTENS)
  );
}
