import { useEffect, useState } from 'react';
import { zeigtDatei } from '../../../lib/clip/finden.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import type {} from '../../haken.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';

const BREITE = 180;
const TAKT_MS = 1600;

/** Whether the monitor shows a picture from a file: titles on black say little about colours. */
function filmZuSehen(): boolean {
  const { project, playhead } = editorStore.getState();
  return project.clips.some(
    (clip) => clip.start <= playhead && playhead < clipEnde(clip) && zeigtDatei(project, clip),
  );
}

/** A small picture of the monitor that follows it; null while there is none to see. It rests while the film plays. */
export function useBildprobe(): string | null {
  const [bild, setBild] = useState<string | null>(null);
  const auswahl = useEditor((stand) => stand.selectedClipIds);
  const filmLaeuft = useEditor((stand) => stand.playing);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another selection shows at once.
  useEffect(() => {
    if (filmLaeuft) return;
    const nehmen = () => setBild(filmZuSehen() ? (window.__velmoFrame?.(BREITE) ?? null) : null);
    nehmen();
    const uhr = setInterval(nehmen, TAKT_MS);
    return () => clearInterval(uhr);
  }, [auswahl, filmLaeuft]);
  return bild;
}
