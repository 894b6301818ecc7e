import type { Clip } from '../projekt/typen.ts';
import { kachelBreite } from './kachel.ts';
import { type Bahnmass, bahnBei } from './masse.ts';

/**
 * The clip at a place over the lanes. Where several overlap it is a selected one, since its edges must stay in
 * reach, else the one on top.
 */
export function clipBei(
  clips: readonly Clip[],
  bahnen: readonly Bahnmass[],
  { x, y }: { x: number; y: number },
  zoom: number,
  gewaehlt: readonly string[],
): Clip | undefined {
  const spurId = bahnBei(bahnen, y)?.spur.id;
  const hier = clips.filter((clip) => {
    const links = clip.start * zoom;
    return clip.trackId === spurId && x >= links && x < links + kachelBreite(clip, zoom);
  });
  return hier.find((clip) => gewaehlt.includes(clip.id)) ?? hier.at(-1);
}
