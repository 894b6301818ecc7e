import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';

/** Two clips may lie this many seconds apart and still take a transition; it then closes the gap. */
const NAHT_LUECKE = 0.6;

/** Where clips overlap, so much of the left one must be seen that it can be shortened to that. */
const KUERZESTER_REST = 0.1;

/** A place where a transition may go: where the picture changes from one clip to the next. */
export interface Naht {
  a: Clip;
  b: Clip;
  zeit: Sekunden<'film'>;
}

/** All seams of a track's clips. */
function naehte(spurClips: readonly Clip[]): Naht[] {
  const clips = spurClips.toSorted((a, b) => a.start - b.start);
  return clips.slice(1).flatMap((b, i) => {
    const a = clips[i]!;
    const ende = clipEnde(a);
    const verdeckt = b.start - a.start < KUERZESTER_REST || clipEnde(b) < ende;
    return verdeckt || b.start - ende > NAHT_LUECKE ? [] : { a, b, zeit: Math.min(ende, b.start) };
  });
}

const naechste = (liste: readonly Naht[], zeit: Sekunden<'film'>): Naht | null =>
  liste.toSorted((eine, andere) => Math.abs(eine.zeit - zeit) - Math.abs(andere.zeit - zeit))[0] ?? null;

/** The seam nearest to a time among the clips of one track, if one is within reach of the hand. */
export function nahtSuchen(spurClips: readonly Clip[], zeit: Sekunden<'film'>, zoom: number): Naht | null {
  const reichweite = Math.max(28 / zoom, 0.25);
  return naechste(
    naehte(spurClips).filter((naht) => Math.abs(naht.zeit - zeit) < reichweite),
    zeit,
  );
}

/** The seam of a clip that is nearer to a time. */
export const nahtDesClips = (
  spurClips: readonly Clip[],
  clipId: string,
  zeit: Sekunden<'film'>,
): Naht | null =>
  naechste(
    naehte(spurClips).filter(({ a, b }) => a.id === clipId || b.id === clipId),
    zeit,
  );
