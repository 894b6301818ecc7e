import { neueId } from '../projekt/id.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { SPUR_TOLERANZ } from '../zeitachse/platzierung.ts';
import { animationAnEnden, blendenAnEnden } from './enden.ts';
import { clipAusschnitt } from './schneiden.ts';

/** A stretch of a file. */
export interface Quellbereich {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Seconds on the timeline below which a piece is dropped. */
const KUERZESTES_STUECK = 0.02;

/** The pieces of a clip that remain, one after another from its start; only the outer ends keep their fades. */
export function clipStuecke(clip: Clip, bereiche: readonly Quellbereich[], luecke = 0): Clip[] {
  const bleibende = bereiche
    .map((bereich) => ({
      ...bereich,
      ab: quelleZuClipZeit(clip, bereich.von),
      ende: quelleZuClipZeit(clip, bereich.bis),
    }))
    .filter(({ ab, ende }) => ende - ab > KUERZESTES_STUECK);

  let start = clip.start;
  return bleibende.map(({ von, bis, ab, ende }, i) => {
    const erstes = i === 0;
    const letztes = i === bleibende.length - 1;
    const stueck = blendenAnEnden(clipAusschnitt(clip, ab, ende), erstes, letztes);
    if (stueck.animation) stueck.animation = animationAnEnden(stueck.animation, erstes, letztes);
    const gesetzt = { ...stueck, id: neueId('clip'), start, in: von, out: bis };
    start = clipEnde(gesetzt) + luecke;
    return gesetzt;
  });
}

/**
 * The project with pieces of a clip in its place, and the seconds by which its track became shorter. The
 * clip's transitions hold on to its outer pieces.
 */
export function durchStueckeErsetzen(
  projekt: Projekt,
  clip: Clip,
  stuecke: readonly Clip[],
): { projekt: Projekt; gespart: number } {
  const erstes = stuecke[0];
  const letztes = stuecke.at(-1);
  const gespart = clipDauer(clip) - (letztes ? clipEnde(letztes) - clip.start : 0);
  const ruecktAuf = (anderer: Clip) =>
    Math.abs(gespart) > 0.01 &&
    anderer.trackId === clip.trackId &&
    anderer.start >= clipEnde(clip) - SPUR_TOLERANZ;

  const clips = projekt.clips
    .filter((anderer) => anderer.id !== clip.id)
    .map((anderer) =>
      ruecktAuf(anderer) ? { ...anderer, start: Math.max(0, anderer.start - gespart) } : anderer,
    );
  const transitions = projekt.transitions.map((uebergang) => {
    if (letztes && uebergang.aClipId === clip.id) return { ...uebergang, aClipId: letztes.id };
    if (erstes && uebergang.bClipId === clip.id) return { ...uebergang, bClipId: erstes.id };
    return uebergang;
  });
  return { projekt: { ...projekt, clips: [...clips, ...stuecke], transitions }, gespart };
}
