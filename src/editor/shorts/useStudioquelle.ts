import { useMemo } from 'react';
import { useEditor } from '../store/useEditor.ts';
import { useShortsEntwurf } from './entwurf.ts';
import { type Studioquelle, shortsQuelleImProjekt, studioquelle } from './quelle.ts';

/** The recording that the studio works on; it follows the selection and the playhead. */
export function useStudioquelle(): Studioquelle | null {
  const quelleClipId = useShortsEntwurf((entwurf) => entwurf.quelleClipId);
  const ziel = useShortsEntwurf((entwurf) => entwurf.ziel);
  const project = useEditor((stand) => stand.project);
  const selectedClipIds = useEditor((stand) => stand.selectedClipIds);
  // The playhead itself moves thirty times a second, the clip under it hardly ever.
  const clipId = useEditor((stand) => shortsQuelleImProjekt(stand, { quelleClipId }).clip?.id);
  return useMemo(() => {
    const stand = { project, selectedClipIds, playhead: 0 };
    return studioquelle(stand, { quelleClipId: clipId ?? quelleClipId, ziel });
  }, [project, selectedClipIds, quelleClipId, clipId, ziel]);
}
