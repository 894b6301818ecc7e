import type { Projekt } from '../projekt/typen.ts';
import { alleSequenzen } from '../zeitachse/sequenzen.ts';

/** Clips that use a medium, over all timelines of the project. */
export function verwendungen(projekt: Projekt, assetId: string): number {
  return alleSequenzen(projekt)
    .flatMap((sequenz) => sequenz.clips)
    .filter((clip) => clip.assetId === assetId).length;
}
