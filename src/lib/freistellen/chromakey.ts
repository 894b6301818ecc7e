import { anteil } from '../farbe/farbe.ts';
import type { Chromakey } from '../projekt/stile.ts';

/** A screen's colour as it is taken away, pixel by pixel. Distances count in the colour alone, not in its brightness. */
export interface Chromawerte {
  /** Colour of the screen. */
  cb: number;
  cr: number;
  /** Up to this distance a pixel goes; over the next `weich` it comes back. */
  schwelle: number;
  weich: number;
  /** A green screen leaves a green shine, a blue one a blue. */
  gruen: boolean;
  /** Share of that shine which goes. */
  entspillen: number;
}

/** What older records may lack. */
const FEHLENDES = { farbe: '#00b140', toleranz: 0.18, weichheit: 0.1, entspillen: 0, kante: 0 };

/** How far a tightened edge widens the range that goes. */
const KANTENHUB = 0.04;

const chroma601 = (r: number, g: number, b: number): [cb: number, cr: number] => [
  -0.168736 * r - 0.331264 * g + 0.5 * b,
  0.5 * r - 0.418688 * g - 0.081312 * b,
];

/** The values of a clip's chroma key; null while it is off. */
export function chromaWerte(chroma: Partial<Chromakey> | undefined): Chromawerte | null {
  if (!chroma?.an) return null;
  const { farbe, toleranz, weichheit, entspillen, kante } = { ...FEHLENDES, ...chroma };
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map(
    (stelle) => (Number.parseInt(farbe.slice(stelle, stelle + 2), 16) || 0) / 255,
  );
  const [cb, cr] = chroma601(r, g, b);
  return {
    cb,
    cr,
    schwelle: Math.max(0.01, toleranz + KANTENHUB * kante),
    weich: Math.max(0, weichheit),
    gruen: g >= b,
    entspillen,
  };
}

/** Takes a screen's colour out of a picture (RGBA), in place. With `nurMaske` it shows in white what stays. */
export function chromaAnwenden(pixel: Uint8ClampedArray, werte: Chromawerte, nurMaske = false): void {
  const { cb, cr, schwelle, weich, gruen, entspillen } = werte;
  const [kanal, andere] = gruen ? [1, 2] : [2, 1];
  for (let i = 0; i < pixel.length; i += 4) {
    const [b, r] = chroma601(pixel[i]! / 255, pixel[i + 1]! / 255, pixel[i + 2]! / 255);
    const abstand = Math.sqrt(((b - cb) ** 2 + (r - cr) ** 2) / 2);
    const bleibt = abstand < schwelle ? 0 : weich > 0.0001 ? anteil((abstand - schwelle) / weich) : 1;
    if (nurMaske) {
      pixel[i] = pixel[i + 1] = pixel[i + 2] = 255 * bleibt;
      pixel[i + 3] = 255;
      continue;
    }
    pixel[i + 3]! *= bleibt;
    const ohne = (pixel[i]! + pixel[i + andere]!) / 2;
    const schein = pixel[i + kanal]! - ohne;
    if (schein > 0) pixel[i + kanal]! -= schein * entspillen;
  }
}
