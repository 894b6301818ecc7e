import { clipMitId } from '../../lib/clip/finden.ts';
import { AnimationReiter } from '../animation/AnimationReiter.tsx';
import { useEditor } from '../store/useEditor.ts';

/** The animations for the clip that is selected. */
export function AnimationenReiter({ suche }: { suche: string }) {
  const clip = useEditor(({ project: { clips, tracks }, selectedClipIds }) => {
    const erster = clipMitId(clips, selectedClipIds[0] ?? '');
    // A sound has no picture that could move.
    return tracks.find(({ id }) => id === erster?.trackId)?.kind === 'video' ? erster : undefined;
  });
  return <AnimationReiter clip={clip ?? null} suche={suche} />;
}
