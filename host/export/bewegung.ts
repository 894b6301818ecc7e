import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { linienAusdruck, vereinfacht } from '../../src/lib/linienzug.ts';

/** Pixels by which a picture may lie off: a canvas isn't more exact. */
const UNSICHTBAR = 0.004;

type Ort = readonly [x: number, y: number];
/** Top left, top right, bottom left and bottom right. */
type Ecken = readonly [Ort, Ort, Ort, Ort];

/**
 * The filter counts pixels by their corners, but takes their colours from their middles: a picture of another size
 * would lie off by up to half a pixel.
 */
function mittig(ecken: Ecken, { b, h }: Pixelmass): Ort[] {
  const [lo, ro, lu] = ecken;
  const versatz = [0, 1].map((achse) => {
    const breit = (ro[achse]! - lo[achse]!) / b;
    const hoch = (lu[achse]! - lo[achse]!) / h;
    return (breit + hoch - 1) / 2;
  });
  return ecken.map(([x, y]) => [x + versatz[0]!, y + versatz[1]!]);
}

/** Values for each frame as an option of the filter `perspective`, which counts its frames from 1. */
function jeFrameText(werte: readonly number[]): string {
  const punkte = werte.map((wert, frame) => [frame, wert] as const);
  return `'${linienAusdruck(vereinfacht(punkte, UNSICHTBAR), '(in-1)')}'`;
}

/**
 * The filter that moves the corners of a picture of `mass` pixels, one set for each frame or one for all. Unlike
 * FFmpeg's other ways to move a picture it knows places between two pixels, without which slow motion trembles.
 */
export function eckenFilter(
  mass: Pixelmass,
  ecken: readonly Ecken[],
  sinn: 'source' | 'destination',
): string {
  const genaue = ecken.map((eine) => mittig(eine, mass));
  const optionen = [0, 1, 2, 3].flatMap((ecke) =>
    ['x', 'y'].map((achse, i) => `${achse}${ecke}=${jeFrameText(genaue.map((eine) => eine[ecke]![i]!))}`),
  );
  const takt = ecken.length > 1 ? 'frame' : 'init';
  return `perspective=${optionen.join(':')}:sense=${sinn}:eval=${takt}:interpolation=cubic`;
}

/** Where the corners of a surface go that has a picture of `bild` pixels in its middle, when the picture lies so. */
export function zielecken(flaeche: Pixelmass, bild: Pixelmass, { kasten, drehung }: Bildlage): Ecken {
  const { x, y, b, h } = kasten;
  const winkel = (drehung * Math.PI) / 180;
  const [halbeB, halbeH] = [(flaeche.b / 2) * (b / bild.b), (flaeche.h / 2) * (h / bild.h)];
  const ecke = (u: number, v: number): Ort => {
    const [dx, dy] = [u * halbeB, v * halbeH];
    return [
      x + b / 2 + dx * Math.cos(winkel) - dy * Math.sin(winkel),
      y + h / 2 + dx * Math.sin(winkel) + dy * Math.cos(winkel),
    ];
  };
  return [ecke(-1, -1), ecke(1, -1), ecke(-1, 1), ecke(1, 1)];
}
