import type { Clip, Farbvariante } from '../projekt/typen.ts';

/** One of the two grades between which the colour page can switch. */
export type Variante = 'a' | 'b';

const FELD = { a: 'varianteA', b: 'varianteB' } as const;

/**
 * The variant that a clip shows: the one whose slot is empty, since only the other one waits in its slot. Older
 * projects kept both; then the variant that the colour page shows has to decide.
 */
export function clipVariante(clip: Clip, gezeigte: Variante): Variante {
  if (clip.varianteA && clip.varianteB) return gezeigte;
  return clip.varianteA ? 'b' : 'a';
}

/** Fields of a clip after a switch: its grade goes into the slot that is left, the other slot's comes out. */
export function varianteWechseln(clip: Clip, ziel: Variante): Partial<Clip> {
  const { grade = null, gradeKnoten = [], farbKf } = clip;
  const verlassen: Farbvariante = { grade, gradeKnoten, ...(farbKf && { farbKf }) };
  const geladen = clip[FELD[ziel]];
  return {
    [FELD[ziel]]: undefined,
    [FELD[ziel === 'a' ? 'b' : 'a']]: verlassen,
    grade: geladen?.grade ?? null,
    gradeKnoten: geladen?.gradeKnoten ?? [],
    farbKf: geladen?.farbKf,
  };
}
