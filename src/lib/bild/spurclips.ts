import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { type JeSpur, jeSpur } from '../zeitachse/jespur.ts';

/** The clips of one track, sorted so that those at a time are found without looking at all. */
export interface Spurclips {
  /** By start; those that begin together as the project lists them. */
  clips: readonly Clip[];
  /** For each place the latest end up to there. */
  enden: readonly number[];
}

const LEER: Spurclips = { clips: [], enden: [] };

let zuletzt: { clips: readonly Clip[]; je: JeSpur<Clip> } = { clips: [], je: new Map() };
const sortierte = new WeakMap<readonly Clip[], Spurclips>();

/** The clips of a track. As long as none of them changes, it is the same record. */
export function spurClips(clips: readonly Clip[], spurId: string): Spurclips {
  // Only a stored list is sure to stay as it is.
  if (clips !== zuletzt.clips || !Object.isFrozen(clips))
    zuletzt = { clips, je: jeSpur(clips, ({ trackId }) => trackId, zuletzt.je) };
  const ihre = zuletzt.je.get(spurId);
  if (!ihre) return LEER;
  let spur = sortierte.get(ihre);
  if (!spur) {
    spur = sortieren(ihre);
    sortierte.set(ihre, spur);
  }
  return spur;
}

function sortieren(ihre: readonly Clip[]): Spurclips {
  const clips = ihre.toSorted((a, b) => a.start - b.start);
  let spaetestes = 0;
  const enden = clips.map((clip) => {
    spaetestes = Math.max(spaetestes, clipEnde(clip));
    return spaetestes;
  });
  return { clips, enden };
}

/** The clips of a track that begin up to a time and end after it, by start. */
export function clipsBei(alle: readonly Clip[], spurId: string, zeit: Sekunden<'film'>): Clip[] {
  const { clips, enden } = spurClips(alle, spurId);
  let unten = 0;
  let oben = clips.length;
  while (unten < oben) {
    const mitte = (unten + oben) >> 1;
    if (clips[mitte]!.start <= zeit) unten = mitte + 1;
    else oben = mitte;
  }
  const gefunden: Clip[] = [];
  for (let i = unten - 1; i >= 0 && enden[i]! > zeit; i--)
    if (clipEnde(clips[i]!) > zeit) gefunden.push(clips[i]!);
  return gefunden.reverse();
}
