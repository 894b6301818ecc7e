import { hochformatLage } from '../../lib/clip/hochformat.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import { laufBeginnen } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** Zooms clips anew that filled the frame for a picture on its side, now that the file is known to be upright. */
export function hochformatZoomKorrigieren(bisher: Medium, width: number, height: number): void {
  // Who has always seen it upright has laid it as he wants it.
  if (bisher.height > bisher.width) return;
  const { id, name } = bisher;
  const { project, clipsAendern, setStatus } = editorStore.getState();
  const lage = (clip: Clip) => hochformatLage(clip, { width, height }, project.settings);
  const clipIds = project.clips.filter((clip) => clip.assetId === id && lage(clip)).map((clip) => clip.id);
  if (!clipIds.length) return;
  // The news comes at any time, perhaps in the middle of a drag.
  laufBeginnen({ was: 'Der neue Zoom', clipIds }).schreiben((gute) => {
    clipsAendern(gute, (clip) => lage(clip) ?? {});
    setStatus(
      `${name}: Hochformat erkannt – Zoom von ${gute.length} Clip(s) korrigiert (Strg+Z macht es rückgängig).`,
    );
  });
}
