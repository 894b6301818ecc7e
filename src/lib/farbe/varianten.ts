import { EINFACH_NEUTRAL } from '../looks/einfachlook.ts';
import { nurVorhandene } from '../projekt/felder.ts';
import type { Clip, Farbvariante } from '../projekt/typen.ts';
import { deckendeSchritte } from './abdeckung.ts';
import { standBei } from './farbkeyframes.ts';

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

/** A clip's grade with every field, so that it takes the place of another one as a whole. */
const alsVariante = ({ grade, gradeKnoten, farbKf, farbe, ...filter }: Farbvariante) => ({
  grade: grade ?? null,
  gradeKnoten: gradeKnoten ?? [],
  farbKf,
  farbe: farbe ?? { ...EINFACH_NEUTRAL },
  farbeAus: filter.farbeAus,
  filterId: filter.filterId,
  filterStaerke: filter.filterStaerke,
  filterWerte: filter.filterWerte,
});

/** Fields of a clip after a switch: its grade goes into the slot that is left, the other slot's comes out. */
export function varianteWechseln(clip: Clip, ziel: Variante): Partial<Clip> {
  const wartende = clip[FELD[ziel]];
  // In older projects both variants had the clip's filter and sliders in common.
  const geladene = wartende && !wartende.farbe ? { ...clip, farbKf: undefined, ...wartende } : wartende;
  return {
    [FELD[ziel]]: undefined,
    [FELD[ziel === 'a' ? 'b' : 'a']]: nurVorhandene(alsVariante(clip)),
    // A new variant begins without a grade, but not with what that has covered.
    ...alsVariante(geladene ?? { gradeKnoten: deckendeSchritte(standBei(clip, 0)) }),
  };
}
