import { clipsUnterKopf } from '../bild/unterkopf.ts';
import { clipMitId, zeigtDatei } from '../clip/finden.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

interface Blick {
  project: Projekt;
  selectedClipIds: readonly string[];
  playhead: Sekunden<'film'>;
}

/** The clip that every colour tool changes: the only one selected, or else the uppermost that the playhead is on. */
export function farbziel({ project, selectedClipIds: [id, ...weitere], playhead }: Blick): Clip | null {
  const gewaehlter = id && !weitere.length ? clipMitId(project.clips, id) : undefined;
  if (zeigtDatei(project, gewaehlter)) return gewaehlter;
  const spuren = project.tracks
    .filter(({ kind, hidden }) => kind === 'video' && !hidden)
    .toSorted((a, b) => b.index - a.index);
  for (const spur of spuren) {
    const oberster = clipsUnterKopf(project, spur.id, playhead).findLast(({ type }) => type === 'media');
    if (oberster) return oberster;
  }
  return null;
}
