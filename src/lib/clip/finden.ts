import type { Clip } from '../projekt/typen.ts';

let letzteStelle = 0;

/**
 * The clip with an id. A drag asks for the same one on every move, so the place of the last one found is
 * looked at first: in a long project that is most of what a move costs.
 */
export function clipMitId(clips: readonly Clip[], id: string): Clip | undefined {
  if (clips[letzteStelle]?.id !== id) letzteStelle = clips.findIndex((clip) => clip.id === id);
  return clips[letzteStelle];
}
