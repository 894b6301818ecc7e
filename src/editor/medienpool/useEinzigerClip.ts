import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { useEditor } from '../store/useEditor.ts';

/** The selected clip, if it is the only one. */
export function useEinzigerClip(): Clip | undefined {
  return useEditor(({ project, selectedClipIds: [id, weiterer] }) =>
    id && !weiterer ? clipMitId(project.clips, id) : undefined,
  );
}
