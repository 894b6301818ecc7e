import { begrenzt } from '../begrenzt.ts';

/**
 * How a correction step softens, sharpens and brings out midtone detail. Each works with a Gaussian blur of the picture,
 * whose standard deviation is given here in pixels of a picture of some width.
 */

/** The blur of softening at an amount. */
export const weichRadius = (menge: number, breite: number): number => menge * 0.012 * breite;

/** The blur that sharpening compares with. */
export const schaerfeRadius = (breite: number): number => Math.max(0.6, 0.0012 * breite);

/** The blur that midtone detail compares with. */
export const detailRadius = (breite: number): number => Math.max(2, 0.012 * breite);

/** How often the difference to its blur is added to a picture that is sharpened in full. */
export const SCHAERFE_HUB = 1.5;

/** Amounts of softening, sharpening and midtone detail. */
export interface Unschaerfe {
  weich: number;
  schaerfe: number;
  md: number;
}

/** From these amounts on there is something to see. */
export const UNSCHAERFE_AB = 0.001;

/** Whether anything is blurred or sharpened. */
export const istUnscharf = ({ weich, schaerfe, md }: Unschaerfe): boolean =>
  weich > UNSCHAERFE_AB || Math.abs(schaerfe) > UNSCHAERFE_AB || Math.abs(md) > UNSCHAERFE_AB;

/** By this factor a blur is computed on a smaller picture: nobody sees the difference. */
export const verkleinerung = (sigma: number): number => begrenzt(Math.floor(sigma / 2), 1, 8);

/**
 * A picture of four channels blurred across, with `spalten` columns and turned over its diagonal, so that a second call
 * blurs it down and turns it back.
 */
function verwischt(
  bild: Float32Array,
  breite: number,
  hoehe: number,
  spalten: number,
  sigma: number,
): Float32Array {
  const weite = Math.max(1, Math.ceil(3 * sigma));
  const proben = 2 * weite + 1;
  const stellen = new Int32Array(spalten * proben);
  const gewichte = new Float32Array(spalten * proben);
  for (let i = 0; i < spalten; i++) {
    const mitte = ((i + 0.5) * breite) / spalten - 0.5;
    const spalte = Array.from({ length: proben }, (_, k) => Math.round(mitte) - weite + k);
    const glocke = spalte.map((x) => Math.exp(-0.5 * ((x - mitte) / sigma) ** 2));
    const summe = glocke.reduce((bisher, gewicht) => bisher + gewicht, 0);
    gewichte.set(
      glocke.map((gewicht) => gewicht / summe),
      i * proben,
    );
    // The picture goes on at its edges as it ends there.
    stellen.set(
      spalte.map((x) => 4 * begrenzt(x, 0, breite - 1)),
      i * proben,
    );
  }

  const neu = new Float32Array(4 * spalten * hoehe);
  for (let j = 0; j < hoehe; j++) {
    const zeile = 4 * j * breite;
    for (let i = 0, k = 0; i < spalten; i++) {
      let [r, g, b, a] = [0, 0, 0, 0];
      for (const ende = k + proben; k < ende; k++) {
        const von = zeile + stellen[k]!;
        const gewicht = gewichte[k]!;
        r += gewicht * bild[von]!;
        g += gewicht * bild[von + 1]!;
        b += gewicht * bild[von + 2]!;
        a += gewicht * bild[von + 3]!;
      }
      const ziel = 4 * (i * hoehe + j);
      neu[ziel] = r;
      neu[ziel + 1] = g;
      neu[ziel + 2] = b;
      neu[ziel + 3] = a;
    }
  }
  return neu;
}

/** For each of `anzahl` places, between which two of `auf` it lies, and how far from the first. */
function stuetzen(anzahl: number, auf: number) {
  const orte = Array.from({ length: anzahl }, (_, i) =>
    Math.max(0, Math.min(auf - 1, ((i + 0.5) * auf) / anzahl - 0.5)),
  );
  return {
    unten: Int32Array.from(orte, Math.floor),
    oben: Int32Array.from(orte, (ort) => Math.min(auf - 1, Math.floor(ort) + 1)),
    rest: Float32Array.from(orte, (ort) => ort - Math.floor(ort)),
  };
}

/** The colours of a picture (RGBA) after a Gaussian blur. Transparent places lend theirs to nobody. */
export function weichzeichnen(
  pixel: Uint8ClampedArray,
  breite: number,
  hoehe: number,
  sigma: number,
): Uint8ClampedArray {
  const bild = new Float32Array(pixel.length);
  for (let i = 0; i < pixel.length; i += 4) {
    const a = pixel[i + 3]! / 255;
    bild[i] = pixel[i]! * a;
    bild[i + 1] = pixel[i + 1]! * a;
    bild[i + 2] = pixel[i + 2]! * a;
    bild[i + 3] = a;
  }
  const teiler = verkleinerung(sigma);
  const [b, h] = [Math.ceil(breite / teiler), Math.ceil(hoehe / teiler)];
  const klein = verwischt(verwischt(bild, breite, hoehe, b, sigma), hoehe, b, h, sigma);

  const neu = new Uint8ClampedArray(pixel.length);
  const [spalten, zeilen] = [stuetzen(breite, b), stuetzen(hoehe, h)];
  // Each row is first put together from the two nearest of the small picture.
  const zeile = new Float32Array(4 * b);
  for (let j = 0, ziel = 0; j < hoehe; j++) {
    const [oben, unten, rest] = [4 * b * zeilen.unten[j]!, 4 * b * zeilen.oben[j]!, zeilen.rest[j]!];
    for (let i = 0; i < zeile.length; i++)
      zeile[i] = klein[oben + i]! + (klein[unten + i]! - klein[oben + i]!) * rest;
    for (let i = 0; i < breite; i++, ziel += 4) {
      const [links, rechts, anteil] = [4 * spalten.unten[i]!, 4 * spalten.oben[i]!, spalten.rest[i]!];
      const deckung = zeile[links + 3]! + (zeile[rechts + 3]! - zeile[links + 3]!) * anteil;
      for (let k = 0; k < 3 && deckung > 0; k++)
        neu[ziel + k] = (zeile[links + k]! + (zeile[rechts + k]! - zeile[links + k]!) * anteil) / deckung;
      neu[ziel + 3] = pixel[ziel + 3]!;
    }
  }
  return neu;
}
