import { begrenzt } from '../begrenzt.ts';
import type { Rechteck, ZuschnittPunkt } from '../projekt/typen.ts';
import { type Zone, zoneAnpassen } from './zone.ts';

/** Puts zones where the picture moves, and lets them follow: whoever talks moves, the background doesn't. */

/** Where something moves: the middle and the size of it, in shares of the picture. */
export interface Bewegungspunkt extends Rechteck {
  staerke: number;
}

/** The mean of each cell and its neighbours. */
function rasterGlaetten(raster: readonly number[], breite: number, hoehe: number): number[] {
  return raster.map((_, i) => {
    const [x, y] = [i % breite, Math.floor(i / breite)];
    let [summe, anzahl] = [0, 0];
    for (let ny = Math.max(0, y - 1); ny <= Math.min(hoehe - 1, y + 1); ny++)
      for (let nx = Math.max(0, x - 1); nx <= Math.min(breite - 1, x + 1); nx++) {
        summe += raster[ny * breite + nx]!;
        anzahl++;
      }
    return summe / anzahl;
  });
}

/**
 * The liveliest spots of a motion map, the strongest first. None lies above another one. A moving head changes most at
 * its edge, so that the spot is the middle of all that moves around the liveliest cell.
 */
export function heissePunkte(
  { karte, gb, gh }: { karte: readonly number[]; gb: number; gh: number },
  anzahl: number,
  breite = 0.22,
): Bewegungspunkt[] {
  const glatt = rasterGlaetten(karte, gb, gh);
  const offen = [...glatt];
  const punkte: Bewegungspunkt[] = [];
  const nah = (i: number, spalte: number) => Math.abs((i % gb) - spalte) <= breite * gb;
  while (punkte.length < anzahl) {
    const ort = offen.reduce((beste, wert, i) => (wert > offen[beste]! ? i : beste), 0);
    const staerke = offen[ort] ?? 0;
    if (staerke <= 0) break;
    const [spalte, zeile] = [ort % gb, Math.floor(ort / gb)];
    let [links, rechts, oben, unten] = [spalte, spalte, zeile, zeile];
    let [gewicht, quer, hoch] = [0, 0, 0];
    glatt.forEach((wert, i) => {
      if (wert < 0.35 * staerke || !nah(i, spalte)) return;
      [links, rechts] = [Math.min(links, i % gb), Math.max(rechts, i % gb)];
      [oben, unten] = [Math.min(oben, Math.floor(i / gb)), Math.max(unten, Math.floor(i / gb))];
      // Whoever moves beside it has a spot of his own.
      if (Math.abs((i % gb) - spalte) > 0.6 * breite * gb) return;
      gewicht += wert;
      quer += wert * ((i % gb) + 0.5);
      hoch += wert * (Math.floor(i / gb) + 0.5);
    });
    punkte.push({
      x: quer / gewicht / gb,
      y: hoch / gewicht / gh,
      b: Math.max(0.08, (rechts - links + 1) / gb),
      h: Math.max(0.08, (unten - oben + 1) / gh),
      staerke,
    });
    offen.forEach((_, i) => {
      if (nah(i, spalte)) offen[i] = 0;
    });
  }
  return punkte;
}

/** Zones on the spots, from left to right. `seiten` are the shapes of their tiles. */
export function zonenAufPunkte(
  punkte: readonly Bewegungspunkt[],
  zonen: readonly Zone[],
  seiten: readonly number[],
  [quelleB, quelleH]: readonly [number, number],
  folgen: boolean,
): Zone[] {
  if (!punkte.length) return [...zonen];
  const sortiert = punkte.toSorted((a, b) => a.x - b.x);
  return zonen.map((zone, i) => {
    const punkt = sortiert[Math.min(i, sortiert.length - 1)]!;
    // A zone that follows needs room to move.
    const b = begrenzt(2.2 * punkt.b, 0.2, folgen ? 0.8 : 1);
    const h = begrenzt(2.4 * punkt.h, 0.3, folgen ? 0.85 : 1);
    const neu = { ...zone, b, h, x: punkt.x, y: begrenzt(punkt.y - 0.08 * h, 0, 1) };
    return zoneAnpassen(neu, seiten[Math.min(i, seiten.length - 1)] ?? 1, quelleB, quelleH);
  });
}

/** Where motion is looked for that a zone shall follow. */
export function suchfeld({ x, y, b, h }: Zone): Rechteck {
  const [breite, hoehe] = [Math.min(1, 1.7 * b), Math.min(1, 1.35 * h)];
  return {
    x: begrenzt(x - breite / 2, 0, 1 - breite),
    y: begrenzt(y - hoehe / 2, 0, 1 - hoehe),
    b: breite,
    h: hoehe,
  };
}

export interface Bewegungsspur {
  x: readonly number[];
  y: readonly number[];
  kraft: readonly number[];
}

/** Seconds over which a path is calm, and between its points. */
const RUHE = 1.5;
const PUNKTABSTAND = 0.5;
/** Motion weaker than this share of the usual one says nothing about where somebody is. */
const SCHWACH = 0.3;
/** A zone that would hardly move stands still. */
const KAUM = 0.02;

/** The path of a zone's crop along what moves in it, calm enough to look at; null when it may as well stand still. */
export function spurZuZone(
  { x, y, kraft }: Bewegungsspur,
  schritt: number,
  zone: Zone,
  dauer: number,
): ZuschnittPunkt[] | null {
  const ueblich = kraft.toSorted((a, b) => a - b)[Math.floor(kraft.length / 2)] ?? 0;
  if (!(ueblich > 0) || !(schritt > 0) || dauer <= 0) return null;
  const fenster = Math.max(1, Math.round(RUHE / schritt));
  /** Where it is about a moment; strong motion counts more. */
  const um = (werte: readonly number[], i: number, sonst: number) => {
    let [summe, gewicht] = [0, 0];
    for (let k = Math.max(0, i - fenster); k <= Math.min(werte.length - 1, i + fenster); k++) {
      if (kraft[k]! < SCHWACH * ueblich) continue;
      const g = kraft[k]! * (1 - Math.abs(k - i) / (fenster + 1));
      summe += g * werte[k]!;
      gewicht += g;
    }
    return gewicht > 0 ? summe / gewicht : sonst;
  };
  const punkte: ZuschnittPunkt[] = [];
  let [zuletztX, zuletztY] = [zone.x, zone.y];
  const anzahl = Math.max(1, Math.round(dauer / PUNKTABSTAND));
  for (let n = 0; n <= anzahl; n++) {
    const t = (dauer * n) / anzahl;
    const i = Math.min(x.length - 1, Math.round(t / schritt));
    zuletztX = um(x, i, zuletztX);
    zuletztY = um(y, i, zuletztY);
    punkte.push({
      t,
      x: begrenzt(zuletztX - zone.b / 2, 0, 1 - zone.b),
      // A face lies above the middle of what moves.
      y: begrenzt(zuletztY - 0.08 * zone.h - zone.h / 2, 0, 1 - zone.h),
    });
  }
  const weite = (feld: 'x' | 'y') =>
    Math.max(...punkte.map((punkt) => punkt[feld])) - Math.min(...punkte.map((punkt) => punkt[feld]));
  return Math.max(weite('x'), weite('y')) < KAUM ? null : punkte;
}
