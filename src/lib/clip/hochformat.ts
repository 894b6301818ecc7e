import { kfBereinigen } from '../keyframes/karte.ts';
import { lageFuer } from '../medien/lage.ts';
import type { Clip, Medium, Projekteinstellungen } from '../projekt/typen.ts';

/** Below this, the wrong zoom was too small to see. */
const KLEINSTER_ZOOM = 1.05;
const ZOOM_TOLERANZ = 0.02;

/**
 * What to write into a clip whose file turned out to be upright. It fills the frame for a picture that lies on its side;
 * null for one that the user has zoomed to another size.
 */
export function hochformatLage(
  { scale, kf }: Clip,
  { width: breite, height: hoehe }: Pick<Medium, 'width' | 'height'>,
  rahmen: Pick<Projekteinstellungen, 'width' | 'height'>,
): Partial<Clip> | null {
  if (!breite || hoehe <= breite) return null;
  const { scale: falsch } = lageFuer(hoehe, breite, rahmen.width, rahmen.height, true);
  if (falsch < KLEINSTER_ZOOM || Math.abs(scale - falsch) > ZOOM_TOLERANZ) return null;
  return {
    ...lageFuer(breite, hoehe, rahmen.width, rahmen.height, true),
    kf: kfBereinigen({ ...kf, posX: undefined, posY: undefined, scale: undefined }),
  };
}
