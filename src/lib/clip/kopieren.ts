import { neueId } from '../projekt/id.ts';
import type { Clip } from '../projekt/typen.ts';

/**
 * Copies with ids of their own. Those that show one recording in several zones belong together like their originals, but
 * not to these. A clip that shares its video element with another one shares it with that one's copy; where only one of
 * the two is copied, the copy gets an element of its own.
 */
export function clipKopien(clips: readonly Clip[]): Clip[] {
  const neueIds = new Map(clips.map((clip) => [clip.id, neueId('clip')]));
  const gruppen = new Map(clips.map(({ shortsGruppe }) => [shortsGruppe, shortsGruppe && neueId('sg')]));
  return clips.map(({ teiltMit, ...clip }) => {
    const partner = teiltMit && neueIds.get(teiltMit);
    const shortsGruppe = gruppen.get(clip.shortsGruppe);
    return {
      ...clip,
      id: neueIds.get(clip.id)!,
      ...(partner && { teiltMit: partner }),
      ...(shortsGruppe && { shortsGruppe }),
    };
  });
}
