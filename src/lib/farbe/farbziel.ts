import { begrenzt } from '../begrenzt.ts';
import { clipsUnterKopf } from '../bild/unterkopf.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { standBei } from './farbkeyframes.ts';

interface Blick {
  project: Projekt;
  selectedClipIds: readonly string[];
  playhead: Sekunden<'film'>;
}

/** The clip that every colour tool changes: of those that the playhead is on the selected one, or else the uppermost. */
export function farbziel({ project, selectedClipIds, playhead }: Blick): Clip | null {
  const gezeigte = project.tracks
    .filter(({ kind, hidden }) => kind === 'video' && !hidden)
    .toSorted((a, b) => b.index - a.index)
    .flatMap(({ id }) => clipsUnterKopf(project, id, playhead).toReversed())
    .filter(({ type }) => type === 'media');
  return gezeigte.find(({ id }) => selectedClipIds.includes(id)) ?? gezeigte[0] ?? null;
}

/** Clip time of the playhead; beside the clip it is that of the nearer end. */
export const clipZeit = (clip: Clip, playhead: Sekunden<'film'>): Sekunden<'clip'> =>
  begrenzt(playhead - clip.start, 0, clipDauer(clip));

/** The clip with the grade that it shows at the playhead as its own: what others get, and what a filter keeps. */
export const mitGezeigtemGrade = (clip: Clip, playhead: Sekunden<'film'>): Clip => ({
  ...clip,
  ...standBei(clip, clipZeit(clip, playhead)),
});
