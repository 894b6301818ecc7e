import { istDatensatz } from '../datensatz.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import { angeglichen } from './angleichen.ts';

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

/** Mixes two correction steps. What only one of them has fades in or out; one that is missing or off does nothing. */
export const mischeGrade = (a: GradeWerte | null, b: GradeWerte | null, u: number): GradeWerte =>
  mischeWert<GradeWerte>(angeglichen(a, b), angeglichen(b, a), u);
