import {
  hauptSequenzSichern,
  type ProjektMitSequenzen,
  sequenzWechseln,
} from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Makes new timelines, and opens one of them in the same step. Gives its id. */
export function mitNeuerOeffnen(
  { lesen, setzen, commitRegel }: Schreibweg,
  anlegen: (projekt: ProjektMitSequenzen) => { projekt: ProjektMitSequenzen; id: string },
): string {
  const { playhead, selectedClipIds, zoom, scrollX } = lesen();
  const ansicht = { playhead, auswahl: selectedClipIds, zoom, scrollX };
  const { projekt: offen, id } = commitRegel((vorher) => {
    const { projekt, id } = anlegen(hauptSequenzSichern(vorher));
    return { projekt: sequenzWechseln(projekt, id, ansicht)!, id };
  });
  setzen({
    selectedClipIds: offen.clips.slice(0, 1).map((clip) => clip.id),
    selectedTransitionId: null,
    playhead: 0,
    scrollX: 0,
  });
  return id;
}
