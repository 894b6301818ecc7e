import { useEffect, useState } from 'react';
import type {} from '../../haken.ts';
import { useEditor } from '../../store/useEditor.ts';

const BREITE = 180;
const TAKT_MS = 1600;

/** A small picture of the monitor that follows it; null while there is none to see. It rests while the film plays. */
export function useBildprobe(): string | null {
  const [bild, setBild] = useState<string | null>(null);
  const auswahl = useEditor((stand) => stand.selectedClipIds);
  const filmLaeuft = useEditor((stand) => stand.playing);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another selection shows at once.
  useEffect(() => {
    if (filmLaeuft) return;
    const nehmen = () => setBild(window.__velmoFrame?.(BREITE) ?? null);
    nehmen();
    const uhr = setInterval(nehmen, TAKT_MS);
    return () => clearInterval(uhr);
  }, [auswahl, filmLaeuft]);
  return bild;
}
