import { begrenzt } from '../begrenzt.ts';
import type { Rechteck } from '../projekt/typen.ts';

/** Finds a piece of a picture again in the next one, by its brightness. */

/** Brightness of each pixel from 0 to 255, row by row. */
export interface Graubild {
  breite: number;
  hoehe: number;
  werte: Float32Array;
}

/** Width at which pictures are compared. */
export const TRACKER_BREITE = 320;

/** Sides of the piece in pixels; half of the window is enough. */
const KLEINSTES = 12;
const GROESSTES = 48;
/** Pixels by which it can move from one picture to the next. */
const REICHWEITE = 18;
/** Every so many rows and columns count. */
const SCHRITT = 2;
/** How much of the piece stays as it was: it may turn and change its light, but it shall not wander off. */
const TREUE = 0.7;

/** The brightness of a picture (RGBA). */
export function graubild(pixel: Uint8ClampedArray, breite: number, hoehe: number): Graubild {
  const werte = new Float32Array(breite * hoehe);
  for (let i = 0; i < werte.length; i++)
    werte[i] = 0.299 * pixel[4 * i]! + 0.587 * pixel[4 * i + 1]! + 0.114 * pixel[4 * i + 2]!;
  return { breite, hoehe, werte };
}

/** Follows a piece from picture to picture; places and sizes are shares of the picture. */
export class Tracker {
  private readonly b: number;
  private readonly h: number;
  private mitte: { x: number; y: number };
  private muster: Float32Array;

  constructor(erstes: Graubild, start: { x: number; y: number }, groesse: Pick<Rechteck, 'b' | 'h'>) {
    const seite = (anteil: number, pixel: number) =>
      begrenzt(Math.round((anteil * pixel) / 2), KLEINSTES, GROESSTES);
    this.b = seite(groesse.b, erstes.breite);
    this.h = seite(groesse.h, erstes.hoehe);
    this.mitte = { x: start.x * erstes.breite, y: start.y * erstes.hoehe };
    this.muster = this.stueck(erstes);
  }

  /** Looks for the piece in the next picture and gives its middle there. */
  folgen(bild: Graubild): { x: number; y: number } {
    const { breite, hoehe } = bild;
    const ecke = this.ecke();
    let bestes = Number.POSITIVE_INFINITY;
    let weg = { x: 0, y: 0 };
    const versuchen = (x: number, y: number) => {
      const [links, oben] = [ecke.x + x, ecke.y + y];
      if (links < 0 || oben < 0 || links + this.b > breite || oben + this.h > hoehe) return;
      const abstand = this.abstand(bild, links, oben, bestes);
      if (abstand >= bestes) return;
      bestes = abstand;
      weg = { x, y };
    };
    // Where everything looks alike, it stays.
    versuchen(0, 0);
    for (let y = -REICHWEITE; y <= REICHWEITE; y++)
      for (let x = -REICHWEITE; x <= REICHWEITE; x++) versuchen(x, y);
    this.mitte = { x: this.mitte.x + weg.x, y: this.mitte.y + weg.y };
    const neues = this.stueck(bild);
    this.muster = this.muster.map((wert, i) => TREUE * wert + (1 - TREUE) * neues[i]!);
    return { x: this.mitte.x / breite, y: this.mitte.y / hoehe };
  }

  private ecke(): { x: number; y: number } {
    return { x: Math.round(this.mitte.x - this.b / 2), y: Math.round(this.mitte.y - this.h / 2) };
  }

  /** The piece as it looks there. Beyond the picture its edges go on. */
  private stueck({ breite, hoehe, werte }: Graubild): Float32Array {
    const { x, y } = this.ecke();
    return Float32Array.from({ length: this.b * this.h }, (_, i) => {
      const zeile = begrenzt(y + Math.floor(i / this.b), 0, hoehe - 1);
      return werte[zeile * breite + begrenzt(x + (i % this.b), 0, breite - 1)]!;
    });
  }

  /** How different a place looks; it ends early once that is more than `hoechstens`. */
  private abstand({ breite, werte }: Graubild, links: number, oben: number, hoechstens: number): number {
    let summe = 0;
    for (let y = 0; y < this.h && summe < hoechstens; y += SCHRITT) {
      const [bild, muster] = [(oben + y) * breite + links, y * this.b];
      for (let x = 0; x < this.b; x += SCHRITT)
        summe += Math.abs(werte[bild + x]! - this.muster[muster + x]!);
    }
    return summe;
  }
}
