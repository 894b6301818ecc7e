import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde, letztesEnde } from '../tempo/dauer.ts';

/** Two clips that only touch still count as playing together; rounding must not part them. */
const TOLERANZ = 0.01;

/** Time at which the last film that plays together with a still ends; null without any. */
export function filmEndeUnter(
  { clips, assets }: Pick<Projekt, 'clips' | 'assets'>,
  bild: Clip,
): number | null {
  const filme = clips.filter((clip) => {
    const medium = assets[clip.assetId ?? ''];
    const zugleich = clip.start < clipEnde(bild) + TOLERANZ && clipEnde(clip) > bild.start + TOLERANZ;
    return (
      clip.id !== bild.id && clip.type === 'media' && medium?.hasVideo && medium.kind !== 'image' && zugleich
    );
  });
  return filme.length ? letztesEnde(filme) : null;
}
