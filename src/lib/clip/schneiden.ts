import { tabellenKfAusschnitt, tabellenWert } from '../keyframes/stuetzpunkte.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve, quellPosition, quellZeitBei } from '../tempo/zeiten.ts';
import { bahnenKuerzen, clipzeitAendern } from './clipzeit.ts';
import { blendenAnEnden } from './enden.ts';

/**
 * Cuts everything that a clip keeps in clip time to the range from `von` to `bis`, or to its end. Whatever
 * takes a piece out of a clip calls this, so that each value in the piece is what it was at that moment.
 * Place and source range stay as they are.
 */
export function clipzeitAusschnitt(clip: Clip, von: Sekunden<'clip'>, bis?: Sekunden<'clip'>): Clip {
  const { zuschnittKf, ...rest } = clip;
  const neu = clipzeitAendern(bahnenKuerzen(rest, von, bis), (t) => t - von);
  return zuschnittKf ? mitZuschnitt(neu, zuschnittKf, von, bis) : neu;
}

/** The crop moves as it did, or stands where it was: behind its last point, away from where it lies without any. */
function mitZuschnitt(
  clip: Clip,
  zuschnittKf: NonNullable<Clip['zuschnittKf']>,
  von: number,
  bis?: number,
): Clip {
  const { zuschnitt, zuschnittFest } = clip;
  const ausschnitt = tabellenKfAusschnitt(zuschnittKf, von, bis);
  if (ausschnitt) return { ...clip, zuschnittKf: ausschnitt };
  if (!zuschnitt || zuschnittFest || zuschnittKf.length < 2) return clip;
  const { x, y } = tabellenWert(zuschnittKf, von);
  return { ...clip, zuschnitt: { ...zuschnitt, x, y } };
}

/** The piece of a clip from one clip time to another, or to its end, where it stood on the timeline. */
export function clipAusschnitt(clip: Clip, von: Sekunden<'clip'>, bis?: Sekunden<'clip'>): Clip {
  const neu = clipzeitAusschnitt(clip, von, bis);
  neu.start = clip.start + von;
  neu.in = quellZeitBei(clip, von);
  if (bis !== undefined) neu.out = quellZeitBei(clip, bis);
  if (hatTempoKurve(clip)) {
    const position = (quellzeit: number) => quellPosition(clip, quellzeit);
    neu.tempoKurve = tempoKurveAusschnitt(clip.tempoKurve, position(neu.in), position(neu.out));
  }
  return neu;
}

/** Both parts of a clip that is cut at a time of the timeline. Only the right one gets the new id. */
export function clipTeilen(
  clip: Clip,
  zeit: Sekunden<'film'>,
  neueId: string,
): { links: Clip; rechts: Clip } {
  const schnitt = zeit - clip.start;
  const rechts = { ...clipAusschnitt(clip, schnitt), id: neueId, start: zeit };
  return {
    links: blendenAnEnden(clipAusschnitt(clip, 0, schnitt), true, false),
    rechts: blendenAnEnden(rechts, false, true),
  };
}
