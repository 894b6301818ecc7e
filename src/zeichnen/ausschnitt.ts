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

/** What is kept of a frame in which there is nothing. */
export const LEERER_KASTEN: Bildkasten = { x: 0, y: 0, b: 2, h: 2 };

/** Draws something in the units of a frame. */
type Zeichnen = (stift: CanvasRenderingContext2D) => void;

let stift: CanvasRenderingContext2D | null = null;

/** Draws onto the one surface that all of them share; `faktor` gives pixels for each unit of the frame. */
function malen({ x, y, b, h }: Bildkasten, faktor: number, zeichnen: Zeichnen): CanvasRenderingContext2D {
  stift ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  Object.assign(stift.canvas, { width: b, height: h });
  stift.translate(-x, -y);
  stift.scale(faktor, faktor);
  zeichnen(stift);
  return stift;
}

const rahmen = (breite: number, hoehe: number, faktor: number): Bildkasten => ({
  x: 0,
  y: 0,
  b: Math.round(breite * faktor),
  h: Math.round(hoehe * faktor),
});

/** Where in a frame something shows of a drawing; null when that is nowhere. */
export function gezeichneterKasten(
  breite: number,
  hoehe: number,
  faktor: number,
  zeichnen: Zeichnen,
): Bildkasten | null {
  const ganz = rahmen(breite, hoehe, faktor);
  return sichtbarerKasten(malen(ganz, faktor, zeichnen).getImageData(0, 0, ganz.b, ganz.h));
}

/** Draws into a frame and cuts the picture to its visible pixels. */
export function ausschnittPng(
  breite: number,
  hoehe: number,
  faktor: number,
  zeichnen: Zeichnen,
): Ausschnittbild {
  const ganz = rahmen(breite, hoehe, faktor);
  const gemalt = malen(ganz, faktor, zeichnen);
  const kasten = sichtbarerKasten(gemalt.getImageData(0, 0, ganz.b, ganz.h)) ?? LEERER_KASTEN;
  if (kasten.b * kasten.h > FAST_GANZ * ganz.b * ganz.h)
    return { png: gemalt.canvas.toDataURL('image/png'), kasten: ganz };
  const bild = document.createElement('canvas');
  Object.assign(bild, { width: kasten.b, height: kasten.h });
  bild.getContext('2d')!.drawImage(gemalt.canvas, -kasten.x, -kasten.y);
  return { png: bild.toDataURL('image/png'), kasten };
}

/** The same for a place that is known already, as all frames of a moving picture share it. */
export const kastenPng = (kasten: Bildkasten, faktor: number, zeichnen: Zeichnen): string =>
  malen(kasten, faktor, zeichnen).canvas.toDataURL('image/png');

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

/** What is worth keeping of a picture: what can be seen with a margin, on even pixels. */
function sichtbarerKasten(bild: ImageData): Bildkasten | null {
  const kern = sichtbares(bild);
  if (!kern) return null;
  const x = Math.max(0, Math.floor((kern.x - RAND) / 2) * 2);
  const y = Math.max(0, Math.floor((kern.y - RAND) / 2) * 2);
  return {
    x,
    y,
    b: Math.min(bild.width - x, Math.ceil((kern.x + kern.b + RAND - x) / 2) * 2),
    h: Math.min(bild.height - y, Math.ceil((kern.y + kern.h + RAND - y) / 2) * 2),
  };
}
