import type { TextStil } from '../../lib/projekt/stile.ts';
import { drawText } from './zeichnen.ts';

/** A rectangle of whole pixels in a frame. */
export interface Bildkasten {
  x: number;
  y: number;
  b: number;
  h: number;
}

/** A title as a PNG data address, cut to what can be seen of it, and where that lies in the frame. */
export interface Textbild {
  png: string;
  kasten: Bildkasten;
}

/** Transparent pixels that stay around a title. */
const RAND = 2;
/** A cut that keeps more of the frame than this isn't worth making. */
const FAST_GANZ = 0.8;

let vorrat: HTMLCanvasElement | null = null;

/**
 * Draws a title into a picture cut to its visible pixels. `faktor` gives pixels of the picture for each pixel of
 * the frame in which the title is laid out.
 */
export function textToPngKasten(
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  faktor = 1,
): Textbild {
  const b = Math.round(breite * faktor);
  const h = Math.round(hoehe * faktor);
  vorrat ??= document.createElement('canvas');
  if (vorrat.width !== b || vorrat.height !== h) Object.assign(vorrat, { width: b, height: h });
  const stift = vorrat.getContext('2d', { willReadFrequently: true })!;
  stift.setTransform(1, 0, 0, 1, 0, 0);
  stift.clearRect(0, 0, b, h);
  stift.scale(faktor, faktor);
  drawText(stift, stil, breite, hoehe);

  const kasten = sichtbarerKasten(stift.getImageData(0, 0, b, h));
  if (kasten.b * kasten.h > FAST_GANZ * b * h)
    return { png: vorrat.toDataURL('image/png'), kasten: { x: 0, y: 0, b, h } };
  const bild = document.createElement('canvas');
  Object.assign(bild, { width: kasten.b, height: kasten.h });
  bild.getContext('2d')!.drawImage(vorrat, -kasten.x, -kasten.y);
  return { png: bild.toDataURL('image/png'), kasten };
}

/** The rectangle around all pixels that aren't transparent, on even pixels; 2 × 2 where there is none. */
function sichtbarerKasten({ data, width, height }: ImageData): Bildkasten {
  const pixel = new Uint32Array(data.buffer);
  let links = width;
  let rechts = -1;
  let oben = -1;
  let unten = -1;
  for (let y = 0; y < height; y++) {
    const zeile = y * width;
    let von = 0;
    while (von < width && pixel[zeile + von]! >>> 24 === 0) von++;
    if (von === width) continue;
    let bis = width - 1;
    while (pixel[zeile + bis]! >>> 24 === 0) bis--;
    if (oben < 0) oben = y;
    unten = y;
    links = Math.min(links, von);
    rechts = Math.max(rechts, bis);
  }
  if (oben < 0) return { x: 0, y: 0, b: 2, h: 2 };
  const gerade = (wert: number) => Math.max(0, Math.floor(wert / 2) * 2);
  const x = gerade(links - RAND);
  const y = gerade(oben - RAND);
  return {
    x,
    y,
    b: Math.min(width - x, Math.ceil((rechts + RAND + 1 - x) / 2) * 2),
    h: Math.min(height - y, Math.ceil((unten + RAND + 1 - y) / 2) * 2),
  };
}
