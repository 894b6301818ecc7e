import type { Feldspur } from '../../../src/lib/medien/typen.ts';
import type { Rechteck } from '../../../src/lib/projekt/typen.ts';
import { BEWEGUNG_FPS, RASTER, rauschSchwelle } from './abtastung.ts';

/** Cells from the first column and row up to, not including, the last. */
interface Zellen {
  x0: number;
  x1: number;
  y0: number;
  y1: number;
}

const anzahl = ({ x0, x1, y0, y1 }: Zellen) => Math.max(0, x1 - x0) * Math.max(0, y1 - y0);

/** Mean difference of each cell over all pictures, row by row. */
export function mittlereBewegung(bilder: readonly Uint8Array[], gb: number, gh: number): number[] {
  const summen = new Array<number>(gb * gh).fill(0);
  for (const bild of bilder) {
    for (let i = 0; i < bild.length; i += 1) summen[i]! += bild[i]!;
  }
  return summen.map((summe) => summe / Math.max(1, bilder.length));
}

/** Where the motion's centre lies in one field, picture by picture; the field's own centre when it is still. */
function spurVon(
  bilder: readonly Uint8Array[],
  feld: Rechteck,
  gb: number,
  gh: number,
  schwelle: number,
): Feldspur {
  const zellen: Zellen = {
    x0: Math.max(0, Math.floor(feld.x * gb)),
    x1: Math.min(gb, Math.ceil((feld.x + feld.b) * gb)),
    y0: Math.max(0, Math.floor(feld.y * gh)),
    y1: Math.min(gh, Math.ceil((feld.y + feld.h) * gh)),
  };
  const spur: Feldspur = { x: [], y: [], kraft: [] };
  for (const bild of bilder) {
    let summe = 0;
    let summeX = 0;
    let summeY = 0;
    for (let y = zellen.y0; y < zellen.y1; y += 1) {
      for (let x = zellen.x0; x < zellen.x1; x += 1) {
        const wert = bild[y * gb + x]!;
        if (wert < schwelle) continue;
        summe += wert;
        summeX += wert * (x + 0.5);
        summeY += wert * (y + 0.5);
      }
    }
    spur.x.push((summe > 0 ? summeX / summe : (zellen.x0 + zellen.x1) / 2) / gb);
    spur.y.push((summe > 0 ? summeY / summe : (zellen.y0 + zellen.y1) / 2) / gh);
    spur.kraft.push(summe / Math.max(1, anzahl(zellen)));
  }
  return spur;
}

/** Tracks of the motion in each field. A field's `x` and `y` are its top left corner. */
export function spurenProjizieren(
  bilder: readonly Uint8Array[],
  felder: readonly Rechteck[],
  gb: number = RASTER.gb,
  gh: number = RASTER.gh,
  fps: number = BEWEGUNG_FPS,
): Feldspur[] {
  const schwelle = rauschSchwelle(fps);
  return felder.map((feld) => spurVon(bilder, feld, gb, gh, schwelle));
}

/** Mean difference in a zone, picture by picture. A zone's `x` and `y` are its centre. */
export function zonenbewegung(
  bilder: readonly Uint8Array[],
  zone: Rechteck,
  gb: number,
  gh: number,
): number[] {
  const zellen: Zellen = {
    x0: Math.max(0, Math.round((zone.x - zone.b / 2) * gb)),
    x1: Math.min(gb, Math.round((zone.x + zone.b / 2) * gb)),
    y0: Math.max(0, Math.round((zone.y - zone.h / 2) * gh)),
    y1: Math.min(gh, Math.round((zone.y + zone.h / 2) * gh)),
  };
  return bilder.map((bild) => {
    let summe = 0;
    for (let y = zellen.y0; y < zellen.y1; y += 1) {
      for (let x = zellen.x0; x < zellen.x1; x += 1) summe += bild[y * gb + x]!;
    }
    return summe / Math.max(1, anzahl(zellen));
  });
}
