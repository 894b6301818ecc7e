import type { Clip } from '../projekt/typen.ts';
import { EINFACH_NEUTRAL, lookSkalieren } from './einfachlook.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from './tabelle.ts';

/** Fields of a clip under a ready-made look; without a strength it keeps its own. Null for an unknown look. */
export function lookFelder(clip: Clip, lookId: string, staerke?: number): Partial<Clip> | null {
  const look = EINFACH_LOOKS.find((vorlage) => vorlage.id === lookId);
  if (!look) return null;
  if (lookId === KEIN_LOOK) {
    return { farbe: { ...EINFACH_NEUTRAL }, filterId: undefined, filterStaerke: undefined };
  }
  const filterStaerke = staerke ?? clip.filterStaerke ?? 1;
  return { farbe: lookSkalieren(look.werte, filterStaerke), filterId: lookId, filterStaerke };
}
