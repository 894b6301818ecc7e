import type { Clip } from '../../lib/projekt/typen.ts';
import { useEditor } from '../store/useEditor.ts';

/** Something of the selected clip, if it is the only one. A drag changes clips all the time, so ask for little. */
export function useEinzigerClip<T>(teil: (clip: Clip) => T): T | undefined {
  return useEditor((stand) => {
    const clip = stand.selectedClip();
    return clip ? teil(clip) : undefined;
  });
}
