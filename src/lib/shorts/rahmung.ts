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

/** The mean of cells, and how many they reach over. */
const mitteUndMass = (stellen: readonly number[]): [mitte: number, mass: number] => [
  stellen.reduce((summe, stelle) => summe + stelle, 0) / stellen.length + 0.5,
  Math.max(...stellen) - Math.min(...stellen) + 1,
];

/** Motion that is weaker than this share of the strongest one beside it is none. */
const RUHIG = 0.15;

/**
 * The liveliest spots of a motion map, the strongest first. None lies above another one. A moving head changes most
 * where its edge stands out, so that a spot is the middle of all that moves about the liveliest cell.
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
    const spalte = ort % gb;
    // Whoever moves beside it has a spot of his own.
    const bewegte = glatt.flatMap((wert, i) =>
      wert >= RUHIG * staerke && Math.abs((i % gb) - spalte) <= 0.6 * breite * gb
        ? [[i % gb, Math.floor(i / gb)] as const]
        : [],
    );
    const [x, b] = mitteUndMass(bewegte.map(([quer]) => quer));
    const [y, h] = mitteUndMass(bewegte.map(([, hoch]) => hoch));
    punkte.push({
      x: x / gb,
      y: y / gh,
      b: Math.max(0.08, b / gb),
      h: Math.max(0.08, h / gh),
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
    const seite = seiten[Math.min(i, seiten.length - 1)] ?? 1;
    const passend = (neue: Zone) => zoneAnpassen(neue, seite, quelleB, quelleH);
    // All that moves fits in, also in height. A zone that follows needs room to move.
    const breite = Math.max(2.2 * punkt.b, (1.3 * punkt.h * seite * quelleH) / quelleB);
    const b = begrenzt(breite, 0.2, folgen ? 0.8 : 1);
    const mittig = passend({ ...zone, b, x: punkt.x, y: punkt.y });
    // A mouth moves more than a forehead.
    return passend({ ...mittig, y: punkt.y - 0.08 * mittig.h });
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
