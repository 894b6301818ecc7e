import { korrekturAbnehmen } from '../farbe/schritte.ts';
import type { Farbknoten } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { EINFACH_NEUTRAL, lookSkalieren } from './einfachlook.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from './tabelle.ts';

/** What a clip notes of a filter that the user has saved. */
export const eigenfilterId = (id: string): string => `eigen:${id}`;

/** What of a saved filter tells its steps from those that the clip got since. */
interface Filterschritte {
  id: string;
  gradeKnoten?: Farbknoten[];
}

/** A saved filter is a whole grade, which goes with it. */
function ohneEigenfilter(clip: Clip, eigene: readonly Filterschritte[]): Partial<Clip> {
  if (!clip.filterId?.startsWith(eigenfilterId(''))) return {};
  const filter = eigene.find(({ id }) => eigenfilterId(id) === clip.filterId);
  // Of a filter that was deleted since nobody knows the steps any more.
  return korrekturAbnehmen(
    clip,
    ({ id }) => !filter || Boolean(filter.gradeKnoten?.some((knoten) => knoten.id === id)),
  );
}

/**
 * Fields of a clip under a ready-made look, which takes the place of the filter before; without a strength it keeps its
 * own. Null for an unknown look.
 */
export function lookFelder(
  clip: Clip,
  lookId: string,
  staerke?: number,
  eigene: readonly Filterschritte[] = [],
): Partial<Clip> | null {
  const look = EINFACH_LOOKS.find((vorlage) => vorlage.id === lookId);
  if (!look) return null;
  const frei = { ...ohneEigenfilter(clip, eigene), farbeAus: undefined };
  if (lookId === KEIN_LOOK) {
    return { ...frei, farbe: { ...EINFACH_NEUTRAL }, filterId: undefined, filterStaerke: undefined };
  }
  const filterStaerke = staerke ?? clip.filterStaerke ?? 1;
  return { ...frei, farbe: lookSkalieren(look.werte, filterStaerke), filterId: lookId, filterStaerke };
}
