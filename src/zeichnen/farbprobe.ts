import { hexFarbe } from '../lib/anzeige/werte.ts';
import { begrenzt } from '../lib/begrenzt.ts';

/** Pixels on each side of the point that count for its colour. */
const UMKREIS = 3;

type Rgb = [r: number, g: number, b: number];

/** Mean of each channel around a point of a canvas; null when that can't be read. */
function farbwerte(leinwand: HTMLCanvasElement | OffscreenCanvas, x: number, y: number): Rgb | null {
  const { width, height } = leinwand;
  const anfang = (wert: number, laenge: number) =>
    Math.max(0, begrenzt(Math.round(wert), 0, laenge - 1) - UMKREIS);
  const [links, oben] = [anfang(x, width), anfang(y, height)];
  const seite = 2 * UMKREIS + 1;
  const b = Math.min(width - links, seite);
  const h = Math.min(height - oben, seite);
  try {
    const stift = leinwand.getContext('2d') as CanvasRenderingContext2D;
    const { data } = stift.getImageData(links, oben, b, h);
    const summe: Rgb = [0, 0, 0];
    data.forEach((wert, i) => {
      if (i % 4 < 3) summe[i % 4]! += wert;
    });
    return summe.map((wert) => Math.round(wert / (b * h))) as Rgb;
  } catch {
    return null;
  }
}

const alsHex = (farbe: Rgb) => hexFarbe(`rgb(${farbe.join(', ')})`);

/** Mean colour around a point of a canvas as a hex text; null when it can't be read. */
export function farbeAnStelle(leinwand: HTMLCanvasElement, x: number, y: number): string | null {
  const farbe = farbwerte(leinwand, x, y);
  return farbe && alsHex(farbe);
}

/** Distance of the corners from the edges of the picture, in pixels. */
const RAND = 12;
/** Sum over the channels by which a corner may differ from the mean. */
const EINIG = 120;

/** The colour that the corners of a picture have in common, as that of a screen behind somebody; null without one. */
export function eckfarbe(bild: ImageData): string | null {
  const { width, height } = bild;
  const leinwand = new OffscreenCanvas(width, height);
  leinwand.getContext('2d')!.putImageData(bild, 0, 0);
  const ecken = [RAND, width - RAND].flatMap((x) => [RAND, height - RAND].map((y) => [x, y] as const));
  const farben = ecken.map(([x, y]) => farbwerte(leinwand, x, y)).filter((farbe) => farbe !== null);
  if (farben.length < 3) return null;
  const mittel = [0, 1, 2].map((k) => farben.reduce((summe, farbe) => summe + farbe[k]!, 0) / farben.length);
  const abstand = (farbe: Rgb) => farbe.reduce((summe, wert, k) => summe + Math.abs(wert - mittel[k]!), 0);
  return farben.some((farbe) => abstand(farbe) > EINIG) ? null : alsHex(mittel as Rgb);
}
