import { istDatensatz } from '../datensatz.ts';
import { deckendeOhneFilter } from '../farbe/abdeckung.ts';
import { gradeVoll } from '../farbe/gradewerte.ts';
import { ueberallAendern } from '../farbe/schritte.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import { nurVorhandene } from '../projekt/felder.ts';
import { gleich } from '../projekt/gleich.ts';
import type { Clip, Filterwerte } from '../projekt/typen.ts';
import { EINFACH_NEUTRAL, lookSkalieren } from './einfachlook.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from './tabelle.ts';

/** What a clip notes of a filter that the user has saved. */
export const eigenfilterId = (id: string): string => `eigen:${id}`;

type Eigenfilter = Filterwerte & { id: string };

/** What a clip notes of what a filter brings. */
const gebracht = ({ grade, gradeKnoten = [], farbe }: Filterwerte): NonNullable<Clip['filterWerte']> => ({
  schritte: gradeKnoten.map(({ id }) => id),
  ...nurVorhandene({ grade, farbe }),
});

/** Fields of a clip under a filter that the user has saved, which is a whole grade. */
export function eigenfilterFelder(clip: Clip, filter: Eigenfilter): Partial<Clip> {
  const { id, grade, gradeKnoten, farbe } = filter;
  const bleibende = deckendeOhneFilter(clip);
  return {
    grade,
    gradeKnoten: bleibende.length ? [...(gradeKnoten ?? []), ...bleibende] : gradeKnoten,
    // Sliders that the filter before has set go with it; those that the user has set stay under a filter without any.
    farbe: farbe ?? (clip.filterId ? { ...EINFACH_NEUTRAL } : clip.farbe),
    filterId: eigenfilterId(id),
    filterWerte: gebracht(filter),
    filterStaerke: undefined,
    farbeAus: undefined,
  };
}

/** Values without those that a filter has set; the others are the user's own. */
function ohneGebrachte(werte: unknown, gesetzt: unknown, neutral: unknown): unknown {
  if (gesetzt === undefined || gleich(gesetzt, neutral)) return werte;
  if (!istDatensatz(werte) || !istDatensatz(gesetzt) || !istDatensatz(neutral)) return neutral;
  const felder = Object.entries(werte).map(([feld, wert]) => [
    feld,
    ohneGebrachte(wert, gesetzt[feld], neutral[feld]),
  ]);
  return Object.fromEntries(felder);
}

function gradeOhne(grade: GradeWerte | null, gesetzt: GradeWerte | null | undefined): GradeWerte | null {
  const neutral = gradeVoll();
  const rest = ohneGebrachte(gradeVoll(grade), gradeVoll(gesetzt), neutral) as GradeWerte;
  return gleich(rest, neutral) ? null : rest;
}

/** What a clip's filter has brought. Older projects didn't note it; then the filter itself tells. */
function gebrachtes(clip: Clip, eigene: readonly Eigenfilter[]): NonNullable<Clip['filterWerte']> {
  const { filterId, filterStaerke = 1, filterWerte } = clip;
  const look = EINFACH_LOOKS.find(({ id }) => id === filterId);
  if (look) return gebracht({ farbe: lookSkalieren(look.werte, filterStaerke) });
  // Of one that was deleted since nobody knows anything any more.
  return filterWerte ?? gebracht(eigene.find(({ id }) => eigenfilterId(id) === filterId) ?? clip);
}

/** Fields of a clip without its filter, which only takes what it brought; without one all plain sliders are reset. */
function ohneFilter(clip: Clip, eigene: readonly Eigenfilter[]): Partial<Clip> {
  const { grade, schritte, farbe } = clip.filterId
    ? gebrachtes(clip, eigene)
    : gebracht({ farbe: clip.farbe });
  const korrektur =
    clip.filterId?.startsWith(eigenfilterId('')) &&
    ueberallAendern(clip, 0, (stand) => ({
      grade: gradeOhne(stand.grade, grade),
      gradeKnoten: stand.gradeKnoten.filter(({ id }) => !schritte.includes(id)),
    }));
  return {
    ...korrektur,
    farbe: ohneGebrachte({ ...EINFACH_NEUTRAL, ...clip.farbe }, farbe, EINFACH_NEUTRAL) as Clip['farbe'],
    farbeAus: undefined,
    filterId: undefined,
    filterStaerke: undefined,
    filterWerte: undefined,
  };
}

/**
 * Fields of a clip under a ready-made look, which takes the place of the filter before; without a strength it keeps its
 * own. Null for an unknown look.
 */
export function lookFelder(
  clip: Clip,
  lookId: string,
  staerke?: number,
  eigene: readonly Eigenfilter[] = [],
): Partial<Clip> | null {
  const look = EINFACH_LOOKS.find((vorlage) => vorlage.id === lookId);
  if (!look) return null;
  const frei = ohneFilter(clip, eigene);
  if (lookId === KEIN_LOOK) return frei;
  const filterStaerke = staerke ?? clip.filterStaerke ?? 1;
  return { ...frei, farbe: lookSkalieren(look.werte, filterStaerke), filterId: lookId, filterStaerke };
}
