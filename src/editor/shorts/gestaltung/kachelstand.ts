import type { Kachel } from '../../../lib/projekt/typen.ts';
import { kachelnOderRahmen } from '../../../lib/shorts/kacheln.ts';
import { layoutVon } from '../../../lib/shorts/layouts.ts';
import { editorStore } from '../../store/store.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from '../entwurf.ts';
import type { Studioquelle } from '../quelle.ts';

/** The tiles as they are set: the user's own, else those of the layout. */
export const kachelnVon = ({
  kacheln,
  layout,
  abstand,
  rahmenArt,
}: Pick<ShortsEntwurf, 'kacheln' | 'layout' | 'abstand' | 'rahmenArt'>): readonly Kachel[] =>
  kachelnOderRahmen(kacheln, layoutVon(layout ?? 'solo').rahmen(abstand, rahmenArt));

/** Writes a tile, and into the clips that lie in it already. */
export function kachelSetzen({ gruppe, clip }: Studioquelle, stelle: number, neue: Kachel): void {
  const entwurf = shortsStore.getState();
  const kacheln = kachelnVon(entwurf).with(stelle, neue);
  setShortsEntwurf({ kacheln });
  if (!gruppe.length) return;
  const patches = gruppe.map(({ id, shortsZone = 0 }) => {
    const { x, y, b, h, fuellen = entwurf.fuellen } = kacheln[Math.min(shortsZone, kacheln.length - 1)]!;
    return { id, patch: { platz: { x, y, b, h, fuellen } } };
  });
  editorStore.getState().patchClips(patches, `shorts:kachel:${gruppe[0]?.shortsGruppe ?? clip.id}`);
}
