import { istDatensatz } from '../datensatz.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { knotenRaeumlich } from './aktiv.ts';
import { anteil, type Farbe, jeKanal } from './farbe.ts';
import { gradeVoll } from './gradewerte.ts';
import { type Farbfunktion, knotenFunktion } from './knotenfunktion.ts';

/** The correction steps of a clip one after another, and what they make of a colour together. */

/** Whatever holds a grade: a clip, one of its variants, a colour keyframe. */
export type Gradetraeger = Pick<Clip, 'grade' | 'gradeKnoten'>;

/** A step that does nothing. The fields that a step may lack are there, so that they come and go half-way. */
const RUHE = { ...gradeVoll(), hdr: undefined, slice: undefined, fenster: undefined };

function zwischen(ruhe: unknown, wert: unknown, k: number): unknown {
  if (typeof ruhe === 'number' && typeof wert === 'number') return ruhe + (wert - ruhe) * k;
  if (Array.isArray(ruhe) && Array.isArray(wert) && ruhe.length === wert.length)
    return wert.map((einer, i) => zwischen(ruhe[i], einer, k));
  if (istDatensatz(ruhe) && istDatensatz(wert)) {
    const neu = { ...wert };
    for (const feld of Object.keys(wert)) if (feld in ruhe) neu[feld] = zwischen(ruhe[feld], wert[feld], k);
    return neu;
  }
  return k < 0.5 ? ruhe : wert;
}

/** A correction step at a strength: what has no values in between comes half-way. */
export function staerkeAnwenden(werte: GradeWerte, staerke: number): GradeWerte {
  return zwischen(RUHE, gradeVoll(werte), anteil(staerke)) as GradeWerte;
}

/** Every step of a clip at its strength, in the place that it has in its list; null where one is off. */
export function alleSchritte(clip: Gradetraeger | null | undefined): (GradeWerte | null)[] {
  const weitere = (clip?.gradeKnoten ?? []).map(({ werte, aus, staerke }) => {
    const s = staerke ?? 1;
    if (!werte || werte.aus || aus || s <= 0.001) return null;
    return s >= 0.999 ? werte : staerkeAnwenden(werte, s);
  });
  return [clip?.grade?.aus ? null : (clip?.grade ?? null), ...weitere];
}

/** The steps of a clip that are on, each at its strength. */
export function gradeKette(clip: Gradetraeger | null | undefined): GradeWerte[] {
  return parallelNormalisieren(alleSchritte(clip).filter((schritt) => schritt !== null));
}

/** The step beside which a parallel one stands. */
const nachbar = (kette: readonly GradeWerte[], index: number) =>
  kette.slice(0, Math.max(0, index)).findLast(({ parallel }) => !parallel);

/** Whether a step can stand beside the one before it, and if not, why; step 0 is the clip's first one. */
export function parallelMoeglich(
  kette: readonly GradeWerte[],
  index: number,
): { ok: true } | { ok: false; grund: string } {
  const nein = (grund: string) => ({ ok: false, grund }) as const;
  if (index <= 0) return nein('Der erste Schritt hat keinen Nachbarn, neben dem er stehen könnte.');
  const davor = nachbar(kette, index);
  if (!davor) return nein('Davor steht kein serieller Schritt.');
  if (knotenRaeumlich(kette[index]))
    return nein(
      'Dieser Schritt rechnet räumlich (Fenster, Weichzeichnen, Schärfen oder Mitteltondetail). Räumliche Schritte wirken immer seriell.',
    );
  if (knotenRaeumlich(davor))
    return nein('Der Schritt davor rechnet räumlich. Daneben lässt sich nichts stellen.');
  return { ok: true };
}

/** The steps, where those that can't stand beside another one follow it. */
export function parallelNormalisieren(kette: GradeWerte[]): GradeWerte[] {
  const neue = kette.map((werte, i) =>
    werte.parallel && !parallelMoeglich(kette, i).ok ? { ...werte, parallel: false } : werte,
  );
  return neue.some((werte, i) => werte !== kette[i]) ? neue : kette;
}

const MISCHUNG: Record<string, (a: number, b: number) => number> = {
  addieren: (a, b) => a + b,
  multiplizieren: (a, b) => a * b,
  aufhellen: Math.max,
  abdunkeln: Math.min,
};

/** Joins the results of two parallel steps; `menge` is the share of the second. */
export function parallelMischen(a: Farbe, b: Farbe, art = 'misch', menge = 0.5): Farbe {
  const k = anteil(menge);
  const mische = MISCHUNG[art];
  return jeKanal(a, (wert, i) => {
    const ziel = mische ? mische(wert, b[i]!) : b[i]!;
    return anteil(wert + (ziel - wert) * k);
  });
}

/** A step with those that stand beside it: all of them get the same colour. */
function nebeneinander(gruppe: readonly { werte: GradeWerte; funktion: Farbfunktion }[]): Farbfunktion {
  const [erster, ...weitere] = gruppe;
  if (!weitere.length) return erster!.funktion;
  const neben = weitere.map(({ werte, funktion }) => ({ ...gradeVoll(werte), funktion }));
  return (r, g, b) =>
    neben.reduce(
      (ergebnis, { funktion, mischArt, mischAnteil }) =>
        parallelMischen(ergebnis, funktion(r, g, b), mischArt, mischAnteil),
      erster!.funktion(r, g, b),
    );
}

/**
 * What one or several correction steps make of a colour, their windows and blurs left aside. With `nurAuswahl` the
 * last one shows which colours it acts on.
 */
export function gradeFunktion(
  kette: GradeWerte | readonly GradeWerte[] | null | undefined,
  nurAuswahl = false,
): Farbfunktion {
  const schritte = [kette ?? []].flat().filter(({ aus }) => !aus) as GradeWerte[];
  const gruppen: { werte: GradeWerte; funktion: Farbfunktion }[][] = [];
  schritte.forEach((werte, i) => {
    const schritt = { werte, funktion: knotenFunktion(werte, nurAuswahl && i === schritte.length - 1) };
    if (werte.parallel && gruppen.length) gruppen.at(-1)!.push(schritt);
    else gruppen.push([schritt]);
  });
  const folge = gruppen.map(nebeneinander);
  const [einzige] = folge;
  if (einzige && folge.length === 1) return einzige;
  return (r, g, b) => {
    let farbe: Farbe = [r, g, b];
    for (const funktion of folge) farbe = funktion(farbe[0], farbe[1], farbe[2]);
    return farbe;
  };
}
