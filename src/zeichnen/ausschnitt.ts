import type { Rechteck } from '../lib/projekt/typen.ts';

/** A rectangle of whole pixels in an output frame. */
export type Bildkasten = Rechteck;

/** A PNG data address of what can be seen of a drawing, and where that lies in the output frame. */
export interface Ausschnittbild {
  png: string;
  kasten: Bildkasten;
}

/** Transparent pixels that stay around the drawing. */
const RAND = 2;
/** A cut that keeps more of the frame than this isn't worth making. */
const FAST_GANZ = 0.8;

let flaeche: HTMLCanvasElement | null = null;

/**
 * Draws into a frame and cuts the picture to its visible pixels. `faktor` gives pixels of the output for each unit
 * of the frame that `zeichnen` draws in.
 */
export function ausschnittPng(
  breite: number,
  hoehe: number,
  faktor: number,
  zeichnen: (stift: CanvasRenderingContext2D) => void,
): Ausschnittbild {
  const rahmen = { x: 0, y: 0, b: Math.round(breite * faktor), h: Math.round(hoehe * faktor) };
  flaeche ??= document.createElement('canvas');
  Object.assign(flaeche, { width: rahmen.b, height: rahmen.h });
  const stift = flaeche.getContext('2d', { willReadFrequently: true })!;
  stift.scale(faktor, faktor);
  zeichnen(stift);

  const kasten = sichtbarerKasten(stift.getImageData(0, 0, rahmen.b, rahmen.h));
  if (kasten.b * kasten.h > FAST_GANZ * rahmen.b * rahmen.h)
    return { png: flaeche.toDataURL('image/png'), kasten: rahmen };
  const bild = document.createElement('canvas');
  Object.assign(bild, { width: kasten.b, height: kasten.h });
  bild.getContext('2d')!.drawImage(flaeche, -kasten.x, -kasten.y);
  return { png: bild.toDataURL('image/png'), kasten };
}

/** The same for a place that is known already, as all frames of a moving picture share it. */
export function kastenPng(
  { x, y, b, h }: Bildkasten,
  faktor: number,
  zeichnen: (stift: CanvasRenderingContext2D) => void,
): string {
  flaeche ??= document.createElement('canvas');
  Object.assign(flaeche, { width: b, height: h });
  const stift = flaeche.getContext('2d', { willReadFrequently: true })!;
  stift.translate(-x, -y);
  stift.scale(faktor, faktor);
  zeichnen(stift);
  return flaeche.toDataURL('image/png');
}

/** The rectangle around all pixels that aren't transparent; null where there is none. */
export function sichtbares({ data, width }: ImageData): Bildkasten | null {
  // A transparent pixel reads as zero in all four channels.
  const pixel = new Uint32Array(data.buffer);
  let erster = 0;
  while (erster < pixel.length && pixel[erster] === 0) erster++;
  if (erster === pixel.length) return null;
  let letzter = pixel.length - 1;
  while (pixel[letzter] === 0) letzter--;

  const oben = Math.floor(erster / width);
  const unten = Math.floor(letzter / width);
  let links = erster % width;
  let rechts = letzter % width;
  for (let zeile = oben * width; zeile <= unten * width; zeile += width) {
    for (let x = 0; x < links; x++) if (pixel[zeile + x] !== 0) links = x;
    for (let x = width - 1; x > rechts; x--) if (pixel[zeile + x] !== 0) rechts = x;
  }
  return { x: links, y: oben, b: rechts + 1 - links, h: unten + 1 - oben };
}

/** What is worth keeping of a picture: what can be seen with a margin, on even pixels; 2 × 2 where there is nothing. */
function sichtbarerKasten(bild: ImageData): Bildkasten {
  const kern = sichtbares(bild);
  if (!kern) return { x: 0, y: 0, b: 2, h: 2 };
  const x = Math.max(0, Math.floor((kern.x - RAND) / 2) * 2);
  const y = Math.max(0, Math.floor((kern.y - RAND) / 2) * 2);
  return {
    x,
    y,
    b: Math.min(bild.width - x, Math.ceil((kern.x + kern.b + RAND - x) / 2) * 2),
    h: Math.min(bild.height - y, Math.ceil((kern.y + kern.h + RAND - y) / 2) * 2),
  };
}
