import { maskenAktiv } from '../../lib/bild/masken.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Clip, Rechteck } from '../../lib/projekt/typen.ts';
import { maskeAnwenden } from '../masken/masken.ts';

/** The picture of a media clip on its way from the file to the frame. */
export interface Clipbild {
  quelle: CanvasImageSource;
  /** Its size in pixels. */
  masse: Pixelmass;
  /** What of it shows, in shares of its size. */
  ausschnitt: Rechteck;
}

/** What a stage knows beside the picture. */
export interface Stufenauftrag {
  clip: Clip;
  /** Clip time in seconds. */
  u: number;
  /** Longest side, in pixels, at which a picture is worth computing. */
  arbeitsmass: number;
}

/** One change to a clip's picture before it is laid into the frame. */
export interface Bildstufe {
  aktiv(clip: Clip): boolean;
  /** The changed picture; null leaves it as it was. It may be drawn on a surface that the next call uses again. */
  rechnen(bild: Clipbild, auftrag: Stufenauftrag): Clipbild | null;
}

/** Size at which a picture is computed: never enlarged, and no longer than the working size. */
export function arbeitsgroesse({ b, h }: Pixelmass, arbeitsmass: number): Pixelmass {
  const k = Math.min(1, arbeitsmass / Math.max(b, h));
  return { b: Math.max(2, Math.round(b * k)), h: Math.max(2, Math.round(h * k)) };
}

const masken: Bildstufe = {
  aktiv: (clip) => maskenAktiv(clip.masken),
  rechnen(bild, { clip, u, arbeitsmass }) {
    const masse = arbeitsgroesse(bild.masse, arbeitsmass);
    const quelle = maskeAnwenden(bild.quelle, clip.masken ?? [], u, masse.b, masse.h);
    return quelle && { ...bild, quelle, masse };
  },
};

/**
 * Every change to a clip's picture in the one order that monitor and export keep: masks, then the effects of the
 * graphics card, then the colours. Each stage gets what the one before it made.
 */
export const BILDSTUFEN: readonly Bildstufe[] = [masken];
