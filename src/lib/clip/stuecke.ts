import { neueId } from '../projekt/id.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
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
