import { neuerClip } from '../clip/bauen.ts';
import { CLIPFARBE } from '../clip/standard.ts';
import { STANDARD_UNTERTITELSTIL } from '../projekt/standard.ts';
import type { TextStil } from '../projekt/stile.ts';
import type { Clip, Untertitelzeile } from '../projekt/typen.ts';

/** Seconds that a subtitle stands at least where there is room; less can't be read. */
const KUERZESTER_UNTERTITEL = 0.4;

/**
 * A cue as a text clip that knows what it is, in the standard look with the given one over it. A short one stays longer,
 * but never into the `naechste`.
 */
export function untertitelClip(
  { start, ende, text, sprache }: Untertitelzeile,
  trackId: string,
  stil: Partial<TextStil>,
  naechste?: Untertitelzeile,
): Clip {
  const platz = naechste ? naechste.start - start : KUERZESTER_UNTERTITEL;
  return neuerClip({
    type: 'text',
    trackId,
    start,
    out: Math.max(Math.min(KUERZESTER_UNTERTITEL, platz), ende - start),
    muted: true,
    label: 'Untertitel',
    color: CLIPFARBE.untertitel,
    istUntertitel: true,
    ...(sprache && { sprache }),
    // Nobody looks at each of hundreds of lines: in a narrow frame a long one must not lose its ends.
    text: { ...STANDARD_UNTERTITELSTIL, autoUmbruch: true, ...stil, content: text },
  });
}
