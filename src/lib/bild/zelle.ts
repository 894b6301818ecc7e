import { begrenzt } from '../begrenzt.ts';
import type { Kachel, Rechteck } from '../projekt/typen.ts';

/** Size of a picture or a frame in pixels. */
export type Pixelmass = Pick<Rechteck, 'b' | 'h'>;

/** Where a picture of a given size lies in its cell of the frame. */
export interface Platzlage {
  /** Size of the frame and of the source in pixels. */
  projektB: number;
  projektH: number;
  quelleB: number;
  quelleH: number;
  /** The clip's cell; the whole frame without one. */
  platz?: Kachel | null;
  scale?: number;
  /** Distance from the middle of the cell, in sizes of the cell. */
  posX?: number;
  posY?: number;
}

/** Share of its cell that a picture must cover to count as seen. */
export const LEER_SCHWELLE = 0.005;

/** A clip's cell in pixels of the frame. */
export function zielRechteck({
  projektB,
  projektH,
  platz,
}: Pick<Platzlage, 'projektB' | 'projektH' | 'platz'>): Rechteck {
  const b = Math.max(1, projektB);
  const h = Math.max(1, projektH);
  if (!platz) return { x: 0, y: 0, b, h };
  const anteil = (wert: number) => begrenzt(wert, 0, 1);
  return { x: anteil(platz.x) * b, y: anteil(platz.y) * h, b: anteil(platz.b) * b, h: anteil(platz.h) * h };
}

/** Factor at which a picture just fits into its cell, or with `fuellen` just covers it. */
export function einpassung(bild: Pixelmass, zelle: Pixelmass, fuellen = false): number {
  const breit = zelle.b / Math.max(1, bild.b);
  const hoch = zelle.h / Math.max(1, bild.h);
  return fuellen ? Math.max(breit, hoch) : Math.min(breit, hoch);
}

/** A picture of a size in the middle of its cell, moved by shares of the cell. */
export function inZelle(bild: Pixelmass, zelle: Rechteck, posX = 0, posY = 0): Rechteck {
  return {
    x: zelle.x + (zelle.b - bild.b) / 2 + posX * zelle.b,
    y: zelle.y + (zelle.h - bild.h) / 2 + posY * zelle.h,
    b: bild.b,
    h: bild.h,
  };
}

/** A picture's box in pixels of the frame, before it is turned. */
export function bildRechteck(lage: Platzlage): Rechteck {
  const zelle = zielRechteck(lage);
  const quelle = { b: Math.max(1, lage.quelleB), h: Math.max(1, lage.quelleH) };
  const faktor = einpassung(quelle, zelle, lage.platz?.fuellen) * (lage.scale || 1);
  return inZelle({ b: quelle.b * faktor, h: quelle.h * faktor }, zelle, lage.posX, lage.posY);
}

const flaeche = ({ b, h }: Pixelmass) => b * h;

/** Area that the picture and its cell have in common. */
function ueberlappung(lage: Platzlage): number {
  const zelle = zielRechteck(lage);
  const bild = bildRechteck(lage);
  const breite = Math.min(zelle.x + zelle.b, bild.x + bild.b) - Math.max(zelle.x, bild.x);
  const hoehe = Math.min(zelle.y + zelle.h, bild.y + bild.h) - Math.max(zelle.y, bild.y);
  return Math.max(0, breite) * Math.max(0, hoehe);
}

/** Share of the cell that the picture covers. */
export function bedeckterAnteil(lage: Platzlage): number {
  const ganz = flaeche(zielRechteck(lage));
  return ganz > 0 ? ueberlappung(lage) / ganz : 0;
}

/** Share of the picture that lies inside its cell. */
export function sichtbarerAnteil(lage: Platzlage): number {
  const ganz = flaeche(bildRechteck(lage));
  return ganz > 0 ? ueberlappung(lage) / ganz : 0;
}

/** Whether nothing worth mentioning of a picture shows in its cell. */
export function istLeer(lage: Platzlage): boolean {
  return bedeckterAnteil(lage) <= LEER_SCHWELLE;
}
