import { neueId } from '../projekt/id.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { bewegungAnEnden, blendenAnEnden } from './enden.ts';
import { endenFesthalten } from './endenfest.ts';
import { clipAusschnitt } from './schneiden.ts';

/** A stretch of a file. */
export interface Quellbereich {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Seconds on the timeline below which a piece is dropped. */
const KUERZESTES_STUECK = 0.02;

/**
 * The piece of a clip from one clip time to another, where it stood: at an end that was cut it goes on as the clip did,
 * and nothing comes in or goes out.
 */
export function clipStueck(
  clip: Clip,
  von: Sekunden<'clip'>,
  bis: Sekunden<'clip'> = clipDauer(clip),
  reserve?: number,
): Clip {
  const [erstes, letztes] = [von <= 0, bis >= clipDauer(clip)];
  const fest = [...(erstes ? [] : [von]), ...(letztes ? [] : [bis])].reduce(endenFesthalten, clip);
  const stueck = clipAusschnitt(fest, von, letztes ? undefined : bis, reserve);
  return bewegungAnEnden(blendenAnEnden(stueck, erstes, letztes), erstes, letztes);
}

/** The pieces of a clip that remain, one after another from its start. */
export function clipStuecke(clip: Clip, bereiche: readonly Quellbereich[], luecke = 0): Clip[] {
  const bleibende = bereiche
    .map((bereich) => ({
      ...bereich,
      ab: quelleZuClipZeit(clip, bereich.von),
      ende: quelleZuClipZeit(clip, bereich.bis),
    }))
    .filter(({ ab, ende }) => ende - ab > KUERZESTES_STUECK);

  let start = clip.start;
  return bleibende.map(({ von, bis, ab, ende }) => {
    const gesetzt = { ...clipStueck(clip, ab, ende), id: neueId('clip'), start, in: von, out: bis };
    start = clipEnde(gesetzt) + luecke;
    return gesetzt;
  });
}
