import { useEffect, useState } from 'react';
import { editorStore } from '../../store/store.ts';

const VERSUCHE = 8;
/** Milliseconds until the next try: while the film plays, and while the monitor has no picture yet. */
const PAUSE = { spielt: 700, ohneBild: 500 };

const ruhe = () => new Promise((weiter) => requestIdleCallback(weiter, { timeout: 4000 }));
const warten = (ms: number) => new Promise((weiter) => setTimeout(weiter, ms));

async function vorschlagen(clipId: string, signal: AbortSignal): Promise<string> {
  for (let i = 0; i < VERSUCHE && !signal.aborted; i++) {
    await ruhe();
    const spielt = editorStore.getState().playing;
    const vorschlag =
      !spielt && !signal.aborted && (await window.__velmoFreistellVorschlag?.(clipId).catch(() => null));
    if (vorschlag) return vorschlag.grund;
    await warten(spielt ? PAUSE.spielt : PAUSE.ohneBild);
  }
  return '';
}

/** Which method suits the clip's picture, in words; empty until that is known. */
export function useVorschlag(clipId: string): string {
  const [vorschlag, setVorschlag] = useState('');
  useEffect(() => {
    const weg = new AbortController();
    setVorschlag('');
    void vorschlagen(clipId, weg.signal).then((text) => !weg.signal.aborted && setVorschlag(text));
    return () => weg.abort();
  }, [clipId]);
  return vorschlag;
}
