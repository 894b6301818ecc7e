import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** A stretch of a file that clips play. */
export interface Hoerbereich {
  assetId: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Seconds between two pieces of a recording that are heard along rather than begun anew. */
const MITGEHOERT = 10;

/** What to listen to for the words of some clips: the forty pieces that a recording was cut into are one stretch. */
export function hoerbereiche(clips: readonly Pick<Clip, 'assetId' | 'in' | 'out'>[]): Hoerbereich[] {
  const bereiche: Hoerbereich[] = [];
  for (const { assetId, in: von, out: bis } of clips.toSorted((a, b) => a.in - b.in)) {
    if (!assetId) continue;
    const offener = bereiche.findLast((bereich) => bereich.assetId === assetId);
    if (offener && von - offener.bis <= MITGEHOERT) offener.bis = Math.max(offener.bis, bis);
    else bereiche.push({ assetId, von, bis });
  }
  return bereiche;
}

/**
 * What has become of clips that somebody has listened to: whatever wasn't on their timeline then, as `andere` were, was
 * made of them. One that was stabilised since says what the file said that was heard.
 */
export function gehoerteClips(
  clips: readonly Clip[],
  bereiche: readonly Hoerbereich[],
  andere: ReadonlySet<string>,
): Clip[] {
  const dateien = new Set(bereiche.map(({ assetId }) => assetId));
  return clips.flatMap((clip) => {
    const assetId = [clip.assetId, clip.stabilOriginal].find((id) => id && dateien.has(id));
    if (!assetId || andere.has(clip.id)) return [];
    return assetId === clip.assetId ? clip : { ...clip, assetId };
  });
}
