import type { Clip } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';

/** How far a clip can reach on its track until it touches a neighbour. One that it overlaps already lets it go no further. */
export function freiraum(clips: readonly Clip[], clip: Clip): { von: number; bis: number } {
  const ende = clipEnde(clip);
  let von = 0;
  let bis = Number.POSITIVE_INFINITY;
  for (const anderer of clips) {
    if (anderer.trackId !== clip.trackId || anderer.id === clip.id) continue;
    if (anderer.start > clip.start) bis = Math.min(bis, anderer.start);
    else von = Math.max(von, clipEnde(anderer));
  }
  return { von: Math.min(von, clip.start), bis: Math.max(bis, ende) };
}
