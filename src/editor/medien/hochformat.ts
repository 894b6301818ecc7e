import { hochformatPatches } from '../../lib/clip/hochformat.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';

/** Zooms clips anew that filled the frame for a picture on its side, now that the file is known to be upright. */
export function hochformatZoomKorrigieren({ id, name }: Medium, breite: number, hoehe: number): void {
  const { project, patchClip, befehlBeginnen, nachreichen, setStatus } = editorStore.getState();
  const patches = hochformatPatches(project.clips, id, breite, hoehe, project.settings);
  if (!patches.length) return;
  // The news comes at any time, perhaps in the middle of a drag.
  nachreichen(befehlBeginnen(), () => {
    for (const { id: clipId, patch } of patches) patchClip(clipId, patch);
  });
  setStatus(
    `${name}: Hochformat erkannt – Zoom von ${patches.length} Clip(s) korrigiert (Strg+Z macht es rückgängig).`,
  );
}
