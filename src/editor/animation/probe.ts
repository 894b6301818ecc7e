import { type Animationsstand, animAnteil, kombiBewegung } from '../../lib/animation/stand.ts';
import { KEINE_ANIMATION } from '../../lib/animation/standard.ts';
import type { Animationszeile, Periode } from '../../lib/animation/tabelle.ts';

/** Length of a tile's loop for an animation at an end of a clip, and the share of it in which the tile moves. */
const ENDENLAUF_MS = 1800;
const ENDENBEWEGUNG = 0.55;

/** A tile stays in sight while it fades. */
const BLASSESTE = 0.28;

/** Loops of the steady motions: their length, the swings in it, and how much stronger than in the film they are. */
const LAEUFE: Record<Periode['art'], { ms: number; schwuenge: number; faktor: number; hinundher?: boolean }> =
  {
    wackeln: { ms: 1100, schwuenge: 4, faktor: 6 },
    schweben: { ms: 2000, schwuenge: 1, faktor: 8 },
    kreisen: { ms: 2400, schwuenge: 1, faktor: 9 },
    puls: { ms: 1400, schwuenge: 2, faktor: 2 },
    kippeln: { ms: 1800, schwuenge: 1, faktor: 4 },
    zoomrein: { ms: 2400, schwuenge: 0, faktor: 2, hinundher: true },
    zoomraus: { ms: 2400, schwuenge: 0, faktor: 2, hinundher: true },
  };

const BILDER_JE_LAUF = 32;

function pose({ alpha, dx, dy, skal, dreh }: Animationsstand): Keyframe {
  return {
    opacity: Math.max(BLASSESTE, alpha),
    transform: `translate(${100 * dx}%, ${100 * dy}%) rotate(${dreh}deg) scale(${skal})`,
  };
}

/** The endless motion with which a tile shows an animation; null for "none". */
export function probenlauf(
  zeile: Animationszeile,
): { bilder: Keyframe[]; takt: KeyframeAnimationOptions } | null {
  const { seite, periode } = zeile;
  if (periode) {
    const { ms, schwuenge, faktor, hinundher } = LAEUFE[periode.art];
    const sichtbar = { ...zeile, periode: { ...periode, amp: periode.amp * faktor, freq: schwuenge / ms } };
    const bilder = Array.from({ length: BILDER_JE_LAUF + 1 }, (_, i) =>
      pose(kombiBewegung(sichtbar, (ms * i) / BILDER_JE_LAUF, ms)),
    );
    return {
      bilder,
      takt: { duration: ms, iterations: Infinity, direction: hinundher ? 'alternate' : 'normal' },
    };
  }
  if (zeile.id === KEINE_ANIMATION) return null;

  const [fern, ruhe] = [pose(animAnteil(zeile, 0)), pose(animAnteil(zeile, 1))];
  const bilder =
    seite === 'ein'
      ? [{ ...fern, easing: 'ease-out' }, { ...ruhe, offset: ENDENBEWEGUNG }, ruhe]
      : [ruhe, { ...ruhe, offset: 1 - ENDENBEWEGUNG, easing: 'ease-in' }, fern];
  return { bilder, takt: { duration: ENDENLAUF_MS, iterations: Infinity } };
}
