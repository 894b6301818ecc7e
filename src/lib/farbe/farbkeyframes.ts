import { istDatensatz } from '../datensatz.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { gradeVoll } from './gradewerte.ts';

/** The whole grade of a clip at one moment. */
export type Farbstand = Omit<Farbkeyframe, 't'>;

/** Whether the grade of a clip changes over its length. */
export function hatFarbKf(clip: Pick<Clip, 'farbKf'>): boolean {
  return (clip.farbKf?.length ?? 0) > 0;
}

/** Mixes two values of the same kind, whatever their depth; what can't be mixed changes half-way. */
export function mischeWert<T>(a: T, b: T, u: number): T;
export function mischeWert(a: unknown, b: unknown, u: number): unknown {
  if (typeof a === 'number' && typeof b === 'number') return a + (b - a) * u;
  if (Array.isArray(a) && Array.isArray(b) && a.length === b.length) {
    return a.map((wert, i) => mischeWert(wert, b[i], u));
  }
  if (istDatensatz(a) && istDatensatz(b)) {
    const neu = { ...a };
    for (const [feld, wert] of Object.entries(b)) {
      neu[feld] = a[feld] === undefined ? wert : mischeWert(a[feld], wert, u);
    }
    return neu;
  }
  return u < 0.5 ? a : b;
}

const mischeGrade = (a: GradeWerte, b: GradeWerte, u: number): GradeWerte =>
  mischeWert<GradeWerte>(gradeVoll(a), gradeVoll(b), u);

/** Mixes two grades step by step. Where only one of them has a step, it comes or goes half-way. */
export function mischeStand(a: Farbstand, b: Farbstand, u: number): Farbstand {
  const { gradeKnoten: vorher = [] } = a;
  const { gradeKnoten: nachher = [] } = b;
  const gradeKnoten = vorher.map((knoten, i): Farbknoten => {
    const ziel = nachher[i];
    return ziel ? { ...knoten, werte: mischeGrade(knoten.werte, ziel.werte, u) } : knoten;
  });
  if (u >= 0.5) gradeKnoten.push(...nachher.slice(vorher.length));
  const grade = a.grade && b.grade ? mischeGrade(a.grade, b.grade, u) : u < 0.5 ? a.grade : b.grade;
  return { grade, gradeKnoten };
}

/** Grade of a clip at a clip time. Between two colour keyframes it starts and lands softly. */
export function standBei(clip: Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>, zeit: number): Farbstand {
  const liste = sortiert(clip.farbKf ?? []);
  const danach = liste.findIndex((kf) => kf.t > zeit);
  const a = liste[danach - 1];
  const b = liste[danach];
  if (a && b && zeit > a.t) {
    const u = (zeit - a.t) / Math.max(1e-6, b.t - a.t);
    return mischeStand(a, b, u * u * (3 - 2 * u));
  }
  const { grade = null, gradeKnoten = [] } = a ?? b ?? liste.at(-1) ?? clip;
  return { grade, gradeKnoten };
}

function sortiert(farbKf: readonly Farbkeyframe[]): Farbkeyframe[] {
  return farbKf.toSorted((a, b) => a.t - b.t);
}
