/*
 * Puts one changed tile into the studio's draft and, where clips already show the recording in
 * zones, patches their placement in a single store call from the same list of tiles, so that draft
 * and timeline agree.
 */
import type { Kachel } from '../../../lib/projekt/typen.ts';
import { kachelGefuellt } from '../../../lib/shorts/layouts.ts';
import { editorStore } from '../../store/store.ts';
import { setShortsEntwurf, shortsStore } from '../entwurf.ts';
import { type Studioquelle, studiokacheln } from '../quelle.ts';

/** Writes a tile, and into the clips that lie in it already. */
export function kachelSetzen(quelle: Studioquelle, stelle: number, neue: Kachel): void {
  const { gruppe, clip } = quelle;
  const entwurf = shortsStore.getState();
  const kacheln = studiokacheln(entwurf, quelle).with(stelle, neue);
  setShortsEntwurf({ kacheln });
  if (!gruppe.length) return;
  const patches = gruppe.map(({ id, shortsZone = 0 }) => {
    // A zone beyond the last tile takes the last one: with two tiles, shortsZone 3 reads index 1.
    const kachel = kacheln[Math.min(shortsZone, kacheln.length - 1)]!;
    const fuellen = kachelGefuellt(entwurf.layout, shortsZone, kachel, entwurf.fuellen);
    return { id, patch: { platz: { ...kachel, fuellen } } };
  });
  editorStore.getState().patchClips(patches, `shorts:kachel:${gruppe[0]?.shortsGruppe ?? clip.id}`);
}
