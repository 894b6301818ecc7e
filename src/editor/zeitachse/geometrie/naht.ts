import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';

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

/** The seam nearest to a time among the clips of one track, if one is within reach of the hand. */
export function nahtSuchen(spurClips: readonly Clip[], zeit: Sekunden<'film'>, zoom: number): Naht | null {
  const clips = spurClips.toSorted((a, b) => a.start - b.start);
  let abstand = Math.max(28 / zoom, 0.25);
  let naechste: Naht | null = null;
  for (let i = 1; i < clips.length; i++) {
    const a = clips[i - 1]!;
    const b = clips[i]!;
    const ende = clipEnde(a);
    const stelle = Math.min(ende, b.start);
    const weite = Math.abs(zeit - stelle);
    const verdeckt = b.start - a.start < KUERZESTER_REST || clipEnde(b) < ende;
    if (b.start - ende > NAHT_LUECKE || weite >= abstand || verdeckt) continue;
    abstand = weite;
    naechste = { a, b, zeit: stelle };
  }
  return naechste;
}
