import { neueId } from '../projekt/id.ts';
import type { Clip } from '../projekt/typen.ts';

/**
 * Copies with ids of their own. A clip that shares its video element with another one shares it with that
 * one's copy; where only one of the two is copied, the copy gets an element of its own.
 */
export function clipKopien(clips: readonly Clip[]): Clip[] {
  const neueIds = new Map(clips.map((clip) => [clip.id, neueId('clip')]));
  return clips.map(({ teiltMit, ...clip }) => {
    const partner = teiltMit && neueIds.get(teiltMit);
    return { ...clip, id: neueIds.get(clip.id)!, ...(partner && { teiltMit: partner }) };
  });
}
