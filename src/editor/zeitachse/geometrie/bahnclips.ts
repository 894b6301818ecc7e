import { ebenen, inZeichenfolge } from '../../../lib/bild/unterkopf.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Bahnmass } from '../../../lib/zeitachse/masse.ts';
import { SPUR_TOLERANZ } from '../../../lib/zeitachse/platzierung.ts';
import { type JeSpur, jeSpur } from './jespur.ts';
import type { Kachellage } from './kachel.ts';

/** The clips of one lane. */
export interface Bahnclips {
  /** In the order in which they cover each other. */
  clips: readonly Clip[];
  /** How many layers lie below a clip that covers others; the rest is missing. */
  stufen: ReadonlyMap<string, number>;
}

export const LEERE_BAHN: Bahnclips = { clips: [], stufen: new Map() };

let zuletzt: { clips: readonly Clip[]; je: JeSpur<Clip> } = { clips: [], je: new Map() };
const bekannte = new WeakMap<readonly Clip[], Bahnclips>();

/** The clips of a lane. As long as none of them changes, it is the same record. */
export function bahnclips(clips: readonly Clip[], spurId: string): Bahnclips {
  if (clips !== zuletzt.clips) zuletzt = { clips, je: jeSpur(clips, ({ trackId }) => trackId, zuletzt.je) };
  const ihre = zuletzt.je.get(spurId);
  if (!ihre) return LEERE_BAHN;
  let bahn = bekannte.get(ihre);
  if (!bahn) {
    const stufen = ebenen(ihre, SPUR_TOLERANZ).flatMap((ebene, stufe) =>
      stufe ? ebene.map(({ id }) => [id, stufe] as const) : [],
    );
    bahn = { clips: inZeichenfolge(ihre), stufen: new Map(stufen) };
    bekannte.set(ihre, bahn);
  }
  return bahn;
}

/** Where the tile of a clip lies on its lane. */
export function kachelLage(clips: readonly Clip[], { spur, hoehe }: Bahnmass, clip: Clip): Kachellage {
  return { art: spur.kind, hoehe, stufe: bahnclips(clips, spur.id).stufen.get(clip.id) };
}
