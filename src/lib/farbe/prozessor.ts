import { type Chromawerte, chromaAnwenden } from '../freistellen/chromakey.ts';
import { fensterMaske } from './fenster.ts';
import type { Korrekturstufe } from './korrektur.ts';
import {
  detailRadius,
  SCHAERFE_HUB,
  schaerfeRadius,
  UNSCHAERFE_AB,
  type Unschaerfe,
  weichRadius,
  weichzeichnen,
} from './unschaerfe.ts';
import { type Farbwuerfel, wuerfelAufBild } from './wuerfel.ts';

/** Everything that happens to the colours of a clip's picture, in this order. */
export interface Farbangaben {
  /** Brings the colours of the file to those of the project. */
  eingang: Farbwuerfel | null;
  stufen: readonly Korrekturstufe[];
  /** Clip time in seconds, for windows that move. */
  zeit: number;
  chroma: (Chromawerte & { nurMaske: boolean }) | null;
}

/** Adds to a picture what it has more than its blur; `menge` gets the brightness from 0 to 1. */
function detailHeben(
  pixel: Uint8ClampedArray,
  unscharf: Uint8ClampedArray,
  menge: (helligkeit: number) => number,
): void {
  for (let i = 0; i < pixel.length; i += 4) {
    const hub = menge((0.2126 * pixel[i]! + 0.7152 * pixel[i + 1]! + 0.0722 * pixel[i + 2]!) / 255);
    for (let k = i; k < i + 3; k++) pixel[k]! += (pixel[k]! - unscharf[k]!) * hub;
  }
}

/** Softens a picture (RGBA), sharpens it and brings out its midtone detail, in place. */
function raeumlichAnwenden(
  pixel: Uint8ClampedArray,
  breite: number,
  hoehe: number,
  { weich, schaerfe, md }: Unschaerfe,
): void {
  const unscharf = (sigma: number) => weichzeichnen(pixel, breite, hoehe, sigma);
  if (weich > UNSCHAERFE_AB) pixel.set(unscharf(weichRadius(weich, breite)));
  if (Math.abs(schaerfe) > UNSCHAERFE_AB)
    detailHeben(pixel, unscharf(schaerfeRadius(breite)), () => SCHAERFE_HUB * schaerfe);
  if (Math.abs(md) > UNSCHAERFE_AB)
    detailHeben(pixel, unscharf(detailRadius(breite)), (l) => 4 * l * (1 - l) * md);
}

/** Lays the colours of another picture over one; `gewicht` tells how much of them the pixel gets that begins at a place. */
function ueberlegen(
  pixel: Uint8ClampedArray,
  anderes: Uint8ClampedArray,
  gewicht: (stelle: number) => number,
): void {
  for (let i = 0; i < pixel.length; i += 4) {
    const anteil = gewicht(i);
    for (let k = i; k < i + 3; k++) pixel[k]! += (anderes[k]! - pixel[k]!) * anteil;
  }
}

function stufeAnwenden(
  pixel: Uint8ClampedArray,
  breite: number,
  hoehe: number,
  stufe: Korrekturstufe,
  zeit: number,
): void {
  const innen = stufe.fenster ? pixel.slice() : pixel;
  const auswahl = stufe.auswahl && innen.slice();
  if (auswahl) wuerfelAufBild(auswahl, stufe.auswahl!);
  if (stufe.innen) wuerfelAufBild(innen, stufe.innen);
  const scharf = auswahl && innen.slice();
  raeumlichAnwenden(innen, breite, hoehe, stufe);
  if (scharf) ueberlegen(scharf, innen, (i) => auswahl[i]! / 255);
  if (scharf) innen.set(scharf);
  if (!stufe.fenster) return;
  if (stufe.aussen) wuerfelAufBild(pixel, stufe.aussen);
  const gewicht = fensterMaske(stufe.fenster, breite, hoehe, zeit);
  ueberlegen(pixel, innen, (i) => gewicht[i / 4]!);
}

/** Computes the colours of a picture (RGBA) on the processor, in place. */
export function farbenRechnen(
  pixel: Uint8ClampedArray,
  breite: number,
  hoehe: number,
  { eingang, stufen, zeit, chroma }: Farbangaben,
): void {
  if (eingang) wuerfelAufBild(pixel, eingang);
  for (const stufe of stufen) stufeAnwenden(pixel, breite, hoehe, stufe, zeit);
  if (chroma) chromaAnwenden(pixel, breite, chroma, chroma.nurMaske);
}
