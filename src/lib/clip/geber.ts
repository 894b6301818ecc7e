import { liegtUnter } from '../bild/unterkopf.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { clipMitId } from './finden.ts';

/** Source times that are closer show the same frame. */
const GLEICHES_BILD = 0.005;

/**
 * The clip with which another one shares its picture and sound at a time: only while it lies there too and shows the
 * same moment of the same file. Otherwise, as after a split or a deletion, each has its own.
 */
export function geber({ clips }: Pick<Projekt, 'clips'>, clip: Clip, zeit: Sekunden<'film'>): Clip | null {
  const anderer = clip.teiltMit ? clipMitId(clips, clip.teiltMit) : undefined;
  if (!anderer || anderer.assetId !== clip.assetId || !liegtUnter(anderer, zeit)) return null;
  const abstand = quellZeitBei(anderer, zeit - anderer.start) - quellZeitBei(clip, zeit - clip.start);
  return Math.abs(abstand) <= GLEICHES_BILD ? anderer : null;
}
