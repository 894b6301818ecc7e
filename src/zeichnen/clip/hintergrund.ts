import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { maskenbild } from '../masken/freistellen.ts';
import { arbeitsgroesse } from './arbeitsmass.ts';
import type { Bildstufe } from './stufen.ts';

/** Who knows the subjects of clips without their background. */
export interface Freistellumgebung {
  /** The subject of a clip at clip time `u`, in the whole picture of its file; null while nobody knows it. */
  subjekt?: (clip: Clip, u: Sekunden<'clip'>) => MaskenAlpha | null;
  /** The user may check the result: see `pruefansicht`. */
  pruefansicht?: boolean;
}

const flaeche = arbeitsflaeche();

/** Takes the background of a clip away. */
export const hintergrund: Bildstufe['rechnen'] = (bild, { clip, u, arbeitsmass, subjekt }) => {
  const maske = subjekt?.(clip, u);
  if (!maske) return null;
  const masse = arbeitsgroesse(bild.masse, arbeitsmass);
  const stift = flaeche(masse.b, masse.h);
  stift.drawImage(bild.quelle, 0, 0, masse.b, masse.h);
  stift.globalCompositeOperation = 'destination-in';
  stift.drawImage(maskenbild(maske, clip), 0, 0, masse.b, masse.h);
  return { ...bild, quelle: stift.canvas, masse };
};
