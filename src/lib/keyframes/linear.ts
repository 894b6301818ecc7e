import type { Keyframe, KfKarte } from '../projekt/typen.ts';
import { abschnittGerade, abschnittWert } from './abschnitt.ts';

/** How far the straight line may leave the curve, in the unit of the property: less than anyone sees or hears. */
export const GENAUIGKEIT: Readonly<Record<string, number>> = {
  posX: 0.00013,
  posY: 0.00013,
  ankerX: 0.00013,
  ankerY: 0.00013,
  scale: 0.00023,
  rotation: 0.013,
  opacity: 0.001,
  volume: 0.002,
};
const GENAUIGKEIT_SONST = 0.001;

/** Deepest halving of one segment. */
export const MAX_TIEFE = 10;
/** Most points that a segment may add before it is tried again with a coarser line. */
export const MAX_STUETZEN = 400;
const VERSUCHE = 8;

/** A keyframe joined to its neighbours by straight lines. */
export type Stuetze = Pick<Keyframe, 't' | 'v'>;

/** Straight lines for every property of a map; the export can join points in no other way. */
export function spurenLinearisieren(karte: KfKarte | undefined): Record<string, Stuetze[]> | undefined {
  const spuren = Object.entries(karte ?? {}).flatMap(([feld, liste]) =>
    liste?.length ? [[feld, linearisiere(liste, GENAUIGKEIT[feld] ?? GENAUIGKEIT_SONST)] as const] : [],
  );
  return spuren.length ? Object.fromEntries(spuren) : undefined;
}

/** Straight lines that follow the curves and holds of a list within a tolerance. */
export function linearisiere(liste: readonly Keyframe[], toleranz: number): Stuetze[] {
  const punkte = liste.toSorted((a, b) => a.t - b.t);
  return punkte.flatMap((b, i) => {
    const a = punkte[i - 1];
    const ende = { t: b.t, v: b.v };
    if (!a) return [ende];
    if (a.halt) return b.t - a.t > 0.002 ? [{ t: b.t - 0.001, v: a.v }, ende] : [ende];
    if (b.t - a.t <= 1e-6 || abschnittGerade(a, b)) return [ende];
    return kurvenStuetzen(a, b, toleranz);
  });
}

function kurvenStuetzen(a: Keyframe, b: Keyframe, toleranz: number): Stuetze[] {
  let grenze = toleranz;
  for (let versuch = 1; ; versuch++) {
    const stuetzen: Stuetze[] = [];
    kurveUnterteilen(a, b, 0, 1, a.v, b.v, grenze, 0, stuetzen);
    if (stuetzen.length <= MAX_STUETZEN || versuch === VERSUCHE) return stuetzen;
    grenze *= 3;
  }
}

/** Adds the points of one stretch, from share `von` to share `bis` of the segment; its first point is there already. */
export function kurveUnterteilen(
  a: Keyframe,
  b: Keyframe,
  von: number,
  bis: number,
  wertVon: number,
  wertBis: number,
  toleranz: number,
  tiefe: number,
  stuetzen: Stuetze[],
): void {
  const zeit = (anteil: number) => a.t + (b.t - a.t) * anteil;
  const wert = (anteil: number) => abschnittWert(a, b, zeit(anteil));
  const genau = () => {
    for (let k = 1; k <= 9; k++) {
      const gerade = wertVon + ((wertBis - wertVon) * k) / 10;
      if (Math.abs(wert(von + ((bis - von) * k) / 10) - gerade) > toleranz) return false;
    }
    return true;
  };

  if (tiefe >= MAX_TIEFE || genau()) {
    stuetzen.push({ t: zeit(bis), v: wertBis });
    return;
  }
  const mitte = (von + bis) / 2;
  const wertMitte = wert(mitte);
  kurveUnterteilen(a, b, von, mitte, wertVon, wertMitte, toleranz, tiefe + 1, stuetzen);
  kurveUnterteilen(a, b, mitte, bis, wertMitte, wertBis, toleranz, tiefe + 1, stuetzen);
}
