import { begrenzt } from '../begrenzt.ts';
import { jeKanal } from '../farbe/farbe.ts';
import type { Freistellung } from '../projekt/stile.ts';
import type { MaskenAlpha } from './maske.ts';

/** Takes away a background of one colour that reaches the edges of a picture. */

/** The colour along a picture's edges, from 0 to 255, and how much it varies there, from 0 to 1. */
export interface Randfarbe {
  r: number;
  g: number;
  bl: number;
  streuung: number;
}

/** The first pixel of each row and column in which the background can begin. */
function* randpixel(breite: number, hoehe: number): Generator<number> {
  for (let x = 0; x < breite; x++) {
    yield x;
    yield (hoehe - 1) * breite + x;
  }
  for (let y = 1; y < hoehe - 1; y++) {
    yield y * breite;
    yield y * breite + breite - 1;
  }
}

/** Measures the colour along the edges of a picture (RGBA). */
export function randfarbe(pixel: Uint8ClampedArray, breite: number, hoehe: number): Randfarbe {
  const stellen = [...randpixel(breite, hoehe)].map((stelle) => 4 * stelle);
  const mittel = (wert: (stelle: number) => number) =>
    stellen.reduce((summe, stelle) => summe + wert(stelle), 0) / stellen.length;
  const [r, g, bl] = jeKanal([0, 1, 2], (k) => mittel((stelle) => pixel[stelle + k]!));
  const streuung = mittel(
    (stelle) =>
      Math.abs(pixel[stelle]! - r) + Math.abs(pixel[stelle + 1]! - g) + Math.abs(pixel[stelle + 2]! - bl),
  );
  return { r, g, bl, streuung: streuung / 3 / 255 };
}

export type Einfarbigwerte = Pick<Freistellung, 'toleranz' | 'weichheit' | 'beschnitt'>;

/** Passes by which a fully tightened edge moves inwards, a pixel each. */
const SCHRUMPFEN = 12;

/** Each value becomes the smallest of itself and its four neighbours. */
function geschrumpft(alpha: MaskenAlpha['alpha'], breite: number): MaskenAlpha['alpha'] {
  const neu = alpha.slice();
  const senken = (i: number, nachbar: number) => {
    if (alpha[nachbar]! < neu[i]!) neu[i] = alpha[nachbar]!;
  };
  for (let i = 0, x = 0; i < neu.length; i++, x = x === breite - 1 ? 0 : x + 1) {
    if (neu[i] === 0) continue;
    if (x > 0) senken(i, i - 1);
    if (x < breite - 1) senken(i, i + 1);
    if (i >= breite) senken(i, i - breite);
    if (i < neu.length - breite) senken(i, i + breite);
  }
  return neu;
}

/**
 * The subject before a background of one colour. Only what is connected to the edges of the picture goes: the same
 * colour inside the subject stays.
 */
export function einfarbigMaske(
  pixel: Uint8ClampedArray,
  breite: number,
  hoehe: number,
  { toleranz, weichheit, beschnitt }: Einfarbigwerte,
): MaskenAlpha {
  const { r, g, bl } = randfarbe(pixel, breite, hoehe);
  const grenze = Math.max(0.005, toleranz) * 3 * 255;
  const weich = begrenzt(weichheit, 0, 1);
  const hart = weich < 0.005;

  let alpha = new Uint8ClampedArray(breite * hoehe).fill(255);
  // Shares of the limit; what is above 1, or has been reached, stays as it is.
  const offen = new Float32Array(alpha.length);
  for (let i = 0, k = 0; i < offen.length; i++, k += 4)
    offen[i] =
      (Math.abs(pixel[k]! - r) + Math.abs(pixel[k + 1]! - g) + Math.abs(pixel[k + 2]! - bl)) / grenze;
  const schlange = new Int32Array(alpha.length);
  let ende = 0;
  const nehmen = (i: number) => {
    const anteil = offen[i]!;
    if (anteil > 1) return;
    offen[i] = 2;
    alpha[i] = hart ? 0 : (255 * (anteil - 1 + weich)) / weich;
    schlange[ende++] = i;
  };
  for (const stelle of randpixel(breite, hoehe)) nehmen(stelle);
  for (let anfang = 0; anfang < ende; anfang++) {
    const i = schlange[anfang]!;
    const x = i % breite;
    if (x > 0) nehmen(i - 1);
    if (x < breite - 1) nehmen(i + 1);
    if (i >= breite) nehmen(i - breite);
    if (i < alpha.length - breite) nehmen(i + breite);
  }
  const gaenge = Math.round(begrenzt(beschnitt, 0, 1) * SCHRUMPFEN);
  for (let k = 0; k < gaenge; k++) alpha = geschrumpft(alpha, breite);
  return { breite, hoehe, alpha };
}
