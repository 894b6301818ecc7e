import { type Spurclips, spurClips } from '../../../lib/bild/spurclips.ts';
import { ebenen } from '../../../lib/bild/unterkopf.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Bahnmass } from '../../../lib/zeitachse/masse.ts';
import { SPUR_TOLERANZ } from '../../../lib/zeitachse/platzierung.ts';
import type { Kachellage } from './kachel.ts';

/** The clips of one lane. */
export interface Bahnclips {
  /** In the order in which they cover each other. */
  clips: readonly Clip[];
  /** How many layers lie below a clip that covers others; the rest is missing. */
  stufen: ReadonlyMap<string, number>;
}

const bekannte = new WeakMap<Spurclips, Bahnclips>();

/** The clips of a lane. As long as none of them changes, it is the same record. */
export function bahnclips(alle: readonly Clip[], spurId: string): Bahnclips {
  const spur = spurClips(alle, spurId);
  let bahn = bekannte.get(spur);
  if (!bahn) {
    const stufen = ebenen(spur.clips, SPUR_TOLERANZ).flatMap((ebene, stufe) =>
      stufe ? ebene.map(({ id }) => [id, stufe] as const) : [],
    );
    bahn = { clips: spur.clips, stufen: new Map(stufen) };
    bekannte.set(spur, bahn);
  }
  return bahn;
}

/** Where the tile of a clip lies on its lane. */
export function kachelLage(clips: readonly Clip[], { spur, hoehe }: Bahnmass, clip: Clip): Kachellage {
  return { art: spur.kind, hoehe, stufe: bahnclips(clips, spur.id).stufen.get(clip.id) };
}
