import { type RefObject, useLayoutEffect } from 'react';
import type { Bahnmass } from '../../lib/zeitachse/masse.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';

/** Titles lie above the film: however many there are, the film is in sight, unless a chosen clip lies higher. */
export function useFilmImBlick(
  rollen: RefObject<HTMLDivElement | null>,
  masse: readonly Bahnmass[],
  raum: number,
): void {
  const bereich = useEditor((stand) => stand.bereich);
  const projekt = useEditor((stand) => stand.projektMarke);
  const sequenz = useEditor(({ project }) => project.aktiveSequenz);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these shows other lanes
  useLayoutEffect(() => {
    const film = masse.findLast(({ spur }) => spur.kind === 'video');
    // Under a hand that drags nothing moves by itself.
    if (!film || !rollen.current || rollen.current.matches(':active')) return;
    const { project, selectedClipIds } = editorStore.getState();
    const gewaehlt = new Set(
      project.clips.filter(({ id }) => selectedClipIds.includes(id)).map((c) => c.trackId),
    );
    const oben = masse.find(({ spur }) => gewaehlt.has(spur.id))?.oben ?? film.oben;
    rollen.current.scrollTop = Math.min(oben, Math.max(0, film.oben + film.hoehe - raum));
  }, [bereich, projekt, sequenz, raum, masse.length]);
}
