import { baueWuerfel, type Farbwuerfel, wuerfelAufBild } from '../../lib/farbe/wuerfel.ts';
import type { Farbrechner } from '../../zeichnen/farbe/farbrechner.ts';

const GROSS = { breite: 1440, hoehe: 810 };
const KLEIN = { breite: 160, hoehe: 90 };
const LAEUFE = 3;

/** The large picture's size, as the report names it. */
export const PRUEFMASS = `${GROSS.breite}×${GROSS.hoehe}`;

/** A correction that changes every colour. */
export const pruefWuerfel = (): Farbwuerfel =>
  baueWuerfel({ lift: { r: 0.04, g: -0.02, b: 0.01, m: 0 }, sat: 1.25 });

/** Two ramps and a fine diagonal pattern: every correction changes it everywhere. */
function pruefBild({ breite, hoehe }: typeof GROSS): OffscreenCanvas {
  const flaeche = new OffscreenCanvas(breite, hoehe);
  const bild = new ImageData(breite, hoehe);
  for (let y = 0; y < hoehe; y++)
    for (let x = 0; x < breite; x++)
      bild.data.set(
        [(255 * x) / (breite - 1), (255 * y) / (hoehe - 1), (255 * ((x + y) % 64)) / 63, 255].map(Math.round),
        4 * (y * breite + x),
      );
  flaeche.getContext('2d', { willReadFrequently: true })!.putImageData(bild, 0, 0);
  return flaeche;
}

function pixel(bild: CanvasImageSource, { breite, hoehe }: typeof GROSS): Uint8ClampedArray {
  const stift = new OffscreenCanvas(breite, hoehe).getContext('2d', { willReadFrequently: true })!;
  stift.drawImage(bild, 0, 0);
  return stift.getImageData(0, 0, breite, hoehe).data;
}

/** Mean milliseconds of several runs after one that doesn't count. */
export function mittel(laeufe: number, tun: (lauf: number) => void): number {
  tun(0);
  const start = performance.now();
  for (let lauf = 0; lauf < laeufe; lauf++) tun(lauf);
  return (performance.now() - start) / laeufe;
}

/** Milliseconds in which the processor corrects the large picture. */
export function prozessorMessen(wuerfel: Farbwuerfel): number {
  const vorlage = pixel(pruefBild(GROSS), GROSS);
  const kopien = Array.from({ length: LAEUFE }, () => vorlage.slice());
  return mittel(LAEUFE, (lauf) => wuerfelAufBild(kopien[lauf]!, wuerfel));
}

/** The same on the graphics card, and the largest difference between its colours and the processor's. */
export function karteMessen(karte: Farbrechner, wuerfel: Farbwuerfel): { ms: number; abweichung: number } {
  const auftrag = { eingang: wuerfel, stufen: [], zeit: 0, chroma: null };
  const gross = alsLeinwand(pruefBild(GROSS));
  // A card takes orders and goes on working: only a pixel that was read shows that it has finished.
  const ms = mittel(LAEUFE, () => pixel(karte(gross, auftrag), { breite: 1, hoehe: 1 }));
  const klein = pruefBild(KLEIN);
  const soll = pixel(klein, KLEIN);
  wuerfelAufBild(soll, wuerfel);
  const ist = pixel(karte(alsLeinwand(klein), auftrag), KLEIN);
  return {
    ms,
    abweichung: soll.reduce((groesste, wert, i) => Math.max(groesste, Math.abs(wert - ist[i]!)), 0),
  };
}

function alsLeinwand(bild: OffscreenCanvas): HTMLCanvasElement {
  const leinwand = document.createElement('canvas');
  leinwand.width = bild.width;
  leinwand.height = bild.height;
  leinwand.getContext('2d')!.drawImage(bild, 0, 0);
  return leinwand;
}
