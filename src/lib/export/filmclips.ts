import type { Clip, Projekt } from '../projekt/typen.ts';
import { istHoerbar } from '../ton/stumm.ts';

type Zeitachse = Pick<Projekt, 'clips' | 'tracks' | 'assets'>;

/** The clips that the film shows: not what is switched off, nor what lies on a hidden track. */
export function sichtbareClips({ clips, tracks }: Pick<Projekt, 'clips' | 'tracks'>): Clip[] {
  const spuren = new Set(tracks.filter((s) => s.kind === 'video' && !s.hidden).map(({ id }) => id));
  return clips.filter(({ trackId, disabled }) => !disabled && spuren.has(trackId));
}

/** The clips of which the film shows or plays anything. A hidden track is heard all the same. */
export function filmclips(projekt: Zeitachse): Clip[] {
  const sichtbare = new Set(sichtbareClips(projekt));
  const hoerbar = istHoerbar(projekt);
  return projekt.clips.filter((clip) => sichtbare.has(clip) || hoerbar(clip));
}
