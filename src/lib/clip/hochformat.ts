import { kfBereinigen } from '../keyframes/karte.ts';
import { lageFuer } from '../medien/lage.ts';
import type { Clip, Projekteinstellungen } from '../projekt/typen.ts';
import type { Clippatch } from './patchen.ts';

/** Below this, the wrong zoom was too small to see. */
const KLEINSTER_ZOOM = 1.05;
const ZOOM_TOLERANZ = 0.02;

/**
 * What to write into the clips of a file that turned out to be upright. They fill the frame for a picture that
 * lies on its side; a clip that the user has zoomed to another size stays.
 */
export function hochformatPatches(
  clips: readonly Clip[],
  assetId: string,
  breite: number,
  hoehe: number,
  rahmen: Pick<Projekteinstellungen, 'width' | 'height'>,
): Clippatch[] {
  if (!breite || hoehe <= breite) return [];
  const { scale: falsch } = lageFuer(hoehe, breite, rahmen.width, rahmen.height, true);
  if (falsch < KLEINSTER_ZOOM) return [];
  const lage = lageFuer(breite, hoehe, rahmen.width, rahmen.height, true);
  return clips
    .filter((clip) => clip.assetId === assetId && Math.abs(clip.scale - falsch) <= ZOOM_TOLERANZ)
    .map(({ id, kf }) => ({
      id,
      patch: { ...lage, kf: kfBereinigen({ ...kf, posX: undefined, posY: undefined, scale: undefined }) },
    }));
}
