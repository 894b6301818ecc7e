import { begrenzt } from '../begrenzt.ts';
import type { Freistellung } from '../projekt/stile.ts';

/** What of a picture belongs to its subject: one value for each pixel, row by row, 255 stays and 0 goes. */
export interface MaskenAlpha {
  breite: number;
  hoehe: number;
  alpha: Uint8ClampedArray<ArrayBuffer>;
}

export type Kantenwerte = Pick<Freistellung, 'weichheit' | 'beschnitt'>;

/**
 * How much stays where a model gave each of the values 0 to 255: first the edge moves inwards by `beschnitt`, then its
 * width becomes `weichheit`.
 */
export function kantenkurve({ weichheit, beschnitt }: Kantenwerte): Uint8ClampedArray {
  const rand = begrenzt(beschnitt, 0, 0.9);
  const breite = begrenzt(weichheit, 0.02, 1);
  return Uint8ClampedArray.from({ length: 256 }, (_, wert) => {
    const innen = Math.max(0, (wert / 255 - rand) / (1 - rand));
    return 255 * ((innen - 0.5) / breite + 0.5);
  });
}
