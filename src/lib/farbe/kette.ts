import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { knotenRaeumlich } from './aktiv.ts';
import { anteil, type Farbe, jeKanal } from './farbe.ts';
import { gradeVoll } from './gradewerte.ts';
import { type Farbfunktion, knotenFunktion } from './knotenfunktion.ts';
import { mischeGrade } from './mischen.ts';

/** The correction steps of a clip one after another, and what they make of a colour together. */

/** Whatever holds a grade: a clip, one of its variants, a colour keyframe. */
export type Gradetraeger = Pick<Clip, 'grade' | 'gradeKnoten'>;

/**
 * A correction step at a strength. Only what it does gets weaker, as between two colour keyframes; where it acts and on
 * which colours has no strength. Of a step beside another one less is mixed in.
 */
export function staerkeAnwenden(werte: GradeWerte, staerke: number): GradeWerte {
  const k = anteil(staerke);
  const voll = gradeVoll(werte);
  const { qualifier, maskeVerbund, fenster, parallel, mischAnteil } = voll;
  if (parallel) return { ...voll, mischAnteil: mischAnteil * k };
  const ruhend = { ...gradeVoll(), qualifier, maskeVerbund, ...(fenster && { fenster }) };
  return mischeGrade(ruhend, voll, k);
}

const RUHEND = gradeVoll();

/** Every step of a clip at its strength, in the place that it has in its list; null where one is off. */
export function alleSchritte(clip: Gradetraeger | null | undefined): (GradeWerte | null)[] {
  const weitere = clip?.gradeKnoten ?? [];
  const wirkende = weitere.map(({ werte, aus, staerke = 1 }) =>
    !werte || werte.aus || aus || staerke <= 0.001 ? null : werte,
  );
  const alle = [clip?.grade?.aus ? null : (clip?.grade ?? null), ...wirkende];
  // Beside a step that is off the picture passes as it is, or the one there would act in full.
  const schritte = parallelNormalisieren(
    alle.map((werte, i) => (!werte && alle[i + 1]?.parallel ? RUHEND : werte)),
  );
  return schritte.map((werte, i) => {
    const staerke = weitere[i - 1]?.staerke ?? 1;
    return werte && staerke < 0.999 ? staerkeAnwenden(werte, staerke) : werte;
  });
}

/** The steps of a clip that are on, each at its strength. */
export const gradeKette = (clip: Gradetraeger | null | undefined): GradeWerte[] =>
  alleSchritte(clip).filter((schritt) => schritt !== null);

/** The step beside which a parallel one stands. */
const nachbar = (kette: readonly (GradeWerte | null)[], index: number) =>
  kette.slice(0, Math.max(0, index)).findLast((werte) => werte && !werte.parallel);

/** Whether a step can stand beside the one before it, and if not, why; step 0 is the clip's first one. */
export function parallelMoeglich(
  kette: readonly (GradeWerte | null)[],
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

/** The steps, where those that can't stand beside another one follow it; null is one that is off. */
export function parallelNormalisieren<T extends GradeWerte | null>(kette: T[]): T[] {
  const neue = kette.map((werte, i) =>
    werte?.parallel && !parallelMoeglich(kette, i).ok ? { ...werte, parallel: false } : werte,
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
 * last one shows which colours it acts on. Colours beyond `hoechstens` are cut off on the way.
 */
export function gradeFunktion(
  kette: GradeWerte | readonly GradeWerte[] | null | undefined,
  nurAuswahl = false,
  hoechstens = 1,
): Farbfunktion {
  const schritte = [kette ?? []].flat().filter(({ aus }) => !aus) as GradeWerte[];
  const gruppen: { werte: GradeWerte; funktion: Farbfunktion }[][] = [];
  schritte.forEach((werte, i) => {
    const auswahl = nurAuswahl && i === schritte.length - 1;
    const schritt = { werte, funktion: knotenFunktion(werte, auswahl, hoechstens) };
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
