import { anteil, type Farbe, farbeAusHex } from '../farbe/farbe.ts';
import type { Chromakey } from '../projekt/stile.ts';

/** A screen's colour as it is taken away, pixel by pixel. Distances count in the colour alone, not in its brightness. */
export interface Chromawerte {
  /** Colour of the screen: as it is, and its two colour differences. */
  farbe: Farbe;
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
  const rgb = farbeAusHex(farbe);
  const [, g, b] = rgb;
  const [cb, cr] = chroma601(...rgb);
  return {
    farbe: rgb,
    cb,
    cr,
    schwelle: Math.max(0.01, toleranz + KANTENHUB * kante),
    weich: Math.max(0, weichheit),
    gruen: g >= b,
    entspillen,
  };
}

/**
 * Distance of each pixel from the screen's colour. A pixel counts with its eight neighbours, as in FFmpeg: that keeps the
 * noise of a camera out of the outline.
 */
function abstaende(pixel: Uint8ClampedArray, breite: number, { cb, cr }: Chromawerte): Float32Array {
  const hoehe = pixel.length / 4 / breite;
  const eigene = new Float32Array(breite * hoehe);
  for (let i = 0; i < eigene.length; i++) {
    const [b, r] = chroma601(pixel[4 * i]! / 255, pixel[4 * i + 1]! / 255, pixel[4 * i + 2]! / 255);
    eigene[i] = Math.sqrt(((b - cb) ** 2 + (r - cr) ** 2) / 2);
  }
  const neu = new Float32Array(eigene.length);
  for (let y = 0, i = 0; y < hoehe; y++) {
    const zeilen = [Math.max(0, y - 1), y, Math.min(hoehe - 1, y + 1)].map((zeile) => zeile * breite);
    for (let x = 0; x < breite; x++, i++) {
      const [links, rechts] = [Math.max(0, x - 1), Math.min(breite - 1, x + 1)];
      let summe = 0;
      for (const zeile of zeilen)
        summe += eigene[zeile + links]! + eigene[zeile + x]! + eigene[zeile + rechts]!;
      neu[i] = summe / 9;
    }
  }
  return neu;
}

/** Takes a screen's colour out of a picture (RGBA), in place. With `nurMaske` it shows in white what stays. */
export function chromaAnwenden(
  pixel: Uint8ClampedArray,
  breite: number,
  werte: Chromawerte,
  nurMaske = false,
): void {
  const { schwelle, weich, gruen, entspillen } = werte;
  const [kanal, andere] = gruen ? [1, 2] : [2, 1];
  const abstand = abstaende(pixel, breite, werte);
  for (let i = 0; i < pixel.length; i += 4) {
    const d = abstand[i / 4]!;
    const bleibt = d < schwelle ? 0 : weich > 0.0001 ? anteil((d - schwelle) / weich) : 1;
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
