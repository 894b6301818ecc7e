import type { Clip, Projekt } from '../projekt/typen.ts';

let letzteStelle = 0;

/**
 * The clip with an id. A drag asks for the same one on every move, so the place of the last one found is
 * looked at first: in a long project that is most of what a move costs.
 */
export function clipMitId(clips: readonly Clip[], id: string): Clip | undefined {
  if (clips[letzteStelle]?.id !== id) letzteStelle = clips.findIndex((clip) => clip.id === id);
  return clips[letzteStelle];
}

const verzeichnisse = new WeakMap<readonly Clip[], ReadonlyMap<string, Clip>>();

/** All clips of a list that doesn't change any more, by their ids: for whoever looks for many of them. */
export function clipverzeichnis(clips: readonly Clip[]): ReadonlyMap<string, Clip> {
  const verzeichnis = verzeichnisse.get(clips) ?? new Map(clips.map((clip) => [clip.id, clip]));
  verzeichnisse.set(clips, verzeichnis);
  return verzeichnis;
}

/** Whether a clip is a picture from a file, which looks, filters and effects can change. */
export function zeigtDatei({ tracks }: Pick<Projekt, 'tracks'>, clip: Clip | undefined): clip is Clip {
  return clip?.type === 'media' && tracks.some(({ id, kind }) => id === clip.trackId && kind === 'video');
}
