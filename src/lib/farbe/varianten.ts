import type { Clip, Farbvariante } from '../projekt/typen.ts';

/** One of the two grades between which the colour page can switch. */
export type Variante = 'a' | 'b';

const FELD = { a: 'varianteA', b: 'varianteB' } as const;

/** Fields of a clip after a switch: its grade goes into the slot that is left, the other slot's is loaded. */
export function varianteWechseln(clip: Clip, ziel: Variante): Partial<Clip> {
  const { grade = null, gradeKnoten = [], farbKf } = clip;
  const verlassen: Farbvariante = { grade, gradeKnoten, ...(farbKf && { farbKf }) };
  const geladen = clip[FELD[ziel]];
  return {
    [FELD[ziel === 'a' ? 'b' : 'a']]: verlassen,
    grade: geladen?.grade ?? null,
    gradeKnoten: geladen?.gradeKnoten ?? [],
    farbKf: geladen?.farbKf ?? undefined,
  };
}
