import { spurmatteNach } from '../effekte/spurmatten.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipsUnterKopf } from './unterkopf.ts';

type Schnitt = Pick<Projekt, 'clips' | 'tracks'>;

/** The clip on the next video track above that cuts out the given one at a time; null when it shows whole. */
export function matteFuer({ clips, tracks }: Schnitt, clip: Clip, zeit: number): Clip | null {
  if (!spurmatteNach(clip.spurmatte)) return null;
  const spuren = tracks.filter(({ kind }) => kind === 'video').toSorted((a, b) => a.index - b.index);
  const eigene = spuren.findIndex(({ id }) => id === clip.trackId);
  const darueber = eigene < 0 ? undefined : spuren[eigene + 1];
  const dort = darueber ? clipsUnterKopf({ clips }, darueber.id, zeit) : [];
  return (dort.length > 1 ? clips.find((matte) => dort.includes(matte)) : dort[0]) ?? null;
}

/** Ids of the clips that serve as mattes at a time; they don't show themselves. */
export function matteClips(schnitt: Schnitt, zeit: number): Set<string> {
  const ids = new Set<string>();
  for (const spur of schnitt.tracks)
    for (const clip of clipsUnterKopf(schnitt, spur.id, zeit)) {
      const matte = matteFuer(schnitt, clip, zeit);
      if (matte) ids.add(matte.id);
    }
  return ids;
}
