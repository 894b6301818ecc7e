import type { Projekt } from '../../lib/projekt/typen.ts';
import { offenerEintrag, sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/**
 * Makes new timelines, and opens the one with the given id in the same step, an older one where it was left; without an id
 * nothing happens. Gives what making them has given.
 */
export function mitNeuerOeffnen<E extends { projekt: Projekt; id: string }>(
  { lesen, setzen, commitRegel }: Schreibweg,
  anlegen: (projekt: Projekt) => E,
): E {
  const { project, playhead, selectedClipIds, zoom, scrollX } = lesen();
  const ansicht = { playhead, auswahl: selectedClipIds, zoom, scrollX };
  const ergebnis = commitRegel((vorher) => {
    const angelegt = anlegen(vorher);
    return { ...angelegt, projekt: sequenzWechseln(angelegt.projekt, angelegt.id, ansicht) ?? vorher };
  });
  if (ergebnis.id && ergebnis.id !== project.aktiveSequenz) {
    const dort = offenerEintrag(ergebnis.projekt)?.ansicht;
    setzen({
      selectedClipIds: dort?.auswahl ?? ergebnis.projekt.clips.slice(0, 1).map((clip) => clip.id),
      selectedTransitionId: null,
      playhead: dort?.playhead ?? 0,
      zoom: dort?.zoom || zoom,
      scrollX: dort?.scrollX ?? 0,
    });
  }
  return ergebnis;
}
