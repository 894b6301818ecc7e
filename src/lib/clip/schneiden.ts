import { tabellenKfAusschnitt, tabellenWert } from '../keyframes/stuetzpunkte.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import { bahnenKuerzen, clipzeitAendern } from './clipzeit.ts';

/**
 * Seconds of its paths that a piece keeps beyond both ends: whoever pulls an edge out again finds the tracked window
 * still on its subject. A film of a thousand pieces can't keep them whole.
 */
export const RESERVE = 5;

/**
 * Cuts everything that a clip keeps in clip time to the range from `von` to `bis`, or to its end, and `reserve` seconds
 * around it. Whatever takes a piece out of a clip calls this, so that each value in the piece is what it was at that
 * moment. Place and source range stay as they are.
 */
export function clipzeitAusschnitt(
  clip: Clip,
  von: Sekunden<'clip'>,
  bis?: Sekunden<'clip'>,
  reserve = 0,
): Clip {
  if (reserve === Number.POSITIVE_INFINITY) return clipzeitAendern(clip, (t) => t - von);
  const { zuschnittKf, ...rest } = clip;
  const neu = clipzeitAendern(bahnenKuerzen(rest, von, bis, reserve), (t) => t - von);
  return zuschnittKf ? mitZuschnitt(neu, zuschnittKf, von, bis, reserve) : neu;
}

/** The crop moves as it did, or stands where it was: behind its last point, away from where it lies without any. */
function mitZuschnitt(
  clip: Clip,
  zuschnittKf: NonNullable<Clip['zuschnittKf']>,
  von: number,
  bis = Number.POSITIVE_INFINITY,
  reserve = 0,
): Clip {
  const { zuschnitt, zuschnittFest } = clip;
  const ausschnitt = tabellenKfAusschnitt(zuschnittKf, von - reserve, bis + reserve);
  if (ausschnitt)
    return { ...clip, zuschnittKf: ausschnitt.map((punkt) => ({ ...punkt, t: punkt.t - reserve })) };
  if (!zuschnitt || zuschnittFest || zuschnittKf.length < 2) return clip;
  const { x, y } = tabellenWert(zuschnittKf, von);
  return { ...clip, zuschnitt: { ...zuschnitt, x, y } };
}

/** The piece of a clip from one clip time to another, or to its end, where it stood on the timeline. */
export function clipAusschnitt(
  clip: Clip,
  von: Sekunden<'clip'>,
  bis?: Sekunden<'clip'>,
  reserve = RESERVE,
): Clip {
  const neu = { ...clipzeitAusschnitt(clip, von, bis, reserve) };
  neu.start = clip.start + von;
  neu.in = quellZeitBei(clip, von);
  if (bis !== undefined) neu.out = quellZeitBei(clip, bis);
  if (hatTempoKurve(clip)) {
    const position = (quellzeit: number) => quellPosition(clip, quellzeit);
    neu.tempoKurve = tempoKurveAusschnitt(clip.tempoKurve, position(neu.in), position(neu.out));
  }
  return neu;
}
