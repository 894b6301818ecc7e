import type { Clip } from '../projekt/typen.ts';
import { effektSchichten, type Schichtart } from './looks.ts';

/** Opacity of each layer that lies over a clip; 0 where it has none. */
export type Schichtwerte = Record<Schichtart, number>;

/** The layers that a clip's looks and colour sliders lay over its picture. */
export function schichtwerte(clip: Pick<Clip, 'farbe' | 'effekte' | 'effektStaerke'>): Schichtwerte {
  const schichten = effektSchichten(clip.effekte, clip.effektStaerke);
  const look = (gesucht: Schichtart) => schichten.find(({ art }) => art === gesucht)?.staerke ?? 0;
  const { vignette = 0, koernung = 0 } = clip.farbe ?? {};
  return {
    vignette: Math.min(0.92, Math.max(vignette, 0.55 * look('vignette'))),
    koernung: Math.min(0.4, 0.35 * Math.max(koernung, 0.45 * look('koernung'))),
    scanlines: Math.min(0.3, 0.16 * look('scanlines')),
  };
}
