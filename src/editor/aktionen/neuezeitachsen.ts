import type { Projekt } from '../../lib/projekt/typen.ts';
import { sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/**
 * Makes new timelines, and opens the one with the given id in the same step; without an id nothing happens. Gives what
 * making them has given.
 */
export function mitNeuerOeffnen<E extends { projekt: Projekt; id: string }>(
  { lesen, setzen, commitRegel }: Schreibweg,
  anlegen: (projekt: Projekt) => E,
): E {
  const { playhead, selectedClipIds, zoom, scrollX } = lesen();
  const ansicht = { playhead, auswahl: selectedClipIds, zoom, scrollX };
  const ergebnis = commitRegel((vorher) => {
    const angelegt = anlegen(vorher);
    return { ...angelegt, projekt: sequenzWechseln(angelegt.projekt, angelegt.id, ansicht) ?? vorher };
  });
  if (ergebnis.id)
    setzen({
      selectedClipIds: ergebnis.projekt.clips.slice(0, 1).map((clip) => clip.id),
      selectedTransitionId: null,
      playhead: 0,
      scrollX: 0,
    });
  return ergebnis;
}
