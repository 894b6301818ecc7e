import { type ProjektMitSequenzen, sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Writes a project that has new timelines, and opens one of them in the same step. */
export function mitNeuerOeffnen(
  { lesen, setzen, commitProjekt }: Schreibweg,
  projekt: ProjektMitSequenzen,
  id: string,
): void {
  const { playhead, selectedClipIds, zoom, scrollX } = lesen();
  const offen = sequenzWechseln(projekt, id, { playhead, auswahl: selectedClipIds, zoom, scrollX })!;
  commitProjekt(offen);
  setzen({
    selectedClipIds: offen.clips.slice(0, 1).map((clip) => clip.id),
    selectedTransitionId: null,
    playhead: 0,
    scrollX: 0,
  });
}
