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

/** From these amounts on there is something to see. */
export const UNSCHAERFE_AB = 0.001;

/** By this factor a blur is computed on a smaller picture: nobody sees the difference. */
export const verkleinerung = (sigma: number): number => Math.min(8, Math.max(1, Math.floor(sigma / 2)));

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
  const neu = new Float32Array(4 * spalten * hoehe);
  const weite = Math.max(1, Math.ceil(3 * sigma));
  for (let i = 0; i < spalten; i++) {
    const mitte = ((i + 0.5) * breite) / spalten - 0.5;
    const erste = Math.ceil(mitte - weite);
    const gewichte = Array.from({ length: Math.floor(mitte + weite) - erste + 1 }, (_, k) =>
      Math.exp(-0.5 * ((erste + k - mitte) / sigma) ** 2),
    );
    const summe = gewichte.reduce((bisher, gewicht) => bisher + gewicht, 0);
    for (let j = 0; j < hoehe; j++) {
      const ziel = 4 * (i * hoehe + j);
      for (let k = 0; k < gewichte.length; k++) {
        // The picture goes on at its edges as it ends there.
        const von = 4 * (j * breite + Math.min(breite - 1, Math.max(0, erste + k)));
        const gewicht = gewichte[k]! / summe;
        for (let kanal = 0; kanal < 4; kanal++) neu[ziel + kanal]! += gewicht * bild[von + kanal]!;
      }
    }
  }
  return neu;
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
    for (let k = 0; k < 3; k++) bild[i + k] = pixel[i + k]! * a;
    bild[i + 3] = a;
  }
  const teiler = verkleinerung(sigma);
  const [b, h] = [Math.ceil(breite / teiler), Math.ceil(hoehe / teiler)];
  const klein = verwischt(verwischt(bild, breite, hoehe, b, sigma), hoehe, b, h, sigma);

  const neu = new Uint8ClampedArray(pixel.length);
  const achse = (i: number, von: number, auf: number) => {
    const stelle = Math.max(0, Math.min(auf - 1, ((i + 0.5) * auf) / von - 0.5));
    const unten = Math.min(Math.max(0, auf - 2), Math.floor(stelle));
    return { unten, oben: Math.min(auf - 1, unten + 1), rest: stelle - unten };
  };
  const spalten = Array.from({ length: breite }, (_, i) => achse(i, breite, b));
  for (let j = 0, ziel = 0; j < hoehe; j++) {
    const zeile = achse(j, hoehe, h);
    for (let i = 0; i < breite; i++, ziel += 4) {
      const spalte = spalten[i]!;
      const [a, c, d, e] = [zeile.unten, zeile.unten, zeile.oben, zeile.oben].map(
        (y, k) => 4 * (y * b + (k % 2 ? spalte.oben : spalte.unten)),
      ) as [number, number, number, number];
      const wert = (k: number) => {
        const oben = klein[a + k]! + (klein[c + k]! - klein[a + k]!) * spalte.rest;
        const unten = klein[d + k]! + (klein[e + k]! - klein[d + k]!) * spalte.rest;
        return oben + (unten - oben) * zeile.rest;
      };
      const deckung = wert(3);
      for (let k = 0; k < 3; k++) neu[ziel + k] = deckung > 0 ? wert(k) / deckung : 0;
      neu[ziel + 3] = pixel[ziel + 3]!;
    }
  }
  return neu;
}
