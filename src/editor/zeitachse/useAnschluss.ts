import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { LINEAL_HOEHE } from '../../lib/zeitachse/masse.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { useAchse } from './achse.ts';
import type { Achsenblick, Achsenelemente } from './blick.ts';
import { abspielkopfFolgen } from './folgen.ts';
import { radFaktor } from './geometrie/sicht.ts';
import { achsenhakenSetzen } from './haken.ts';

/** Zooms with Control, scrolls to the side with Alt or Shift; otherwise the wheel scrolls as everywhere. */
function radFolgen(blick: Achsenblick, element: HTMLElement): () => void {
  const rad = (ereignis: WheelEvent) => {
    const { deltaX, deltaY, clientX, ctrlKey, metaKey, altKey, shiftKey } = ereignis;
    if (ctrlKey || metaKey) blick.zoomUmAnker(editorStore.getState().zoom * radFaktor(deltaY), clientX);
    else if (altKey || shiftKey) blick.schieben(deltaY || deltaX);
    else return;
    ereignis.preventDefault();
  };
  element.addEventListener('wheel', rad, { passive: false });
  return () => element.removeEventListener('wheel', rad);
}

/** Connects the panel's view with its elements, and gives the height that there is for the lanes. */
export function useAnschluss({
  rollen,
  inhalt,
  bahnen,
}: {
  [K in keyof Achsenelemente]: RefObject<HTMLElement | null>;
}): number {
  const achse = useAchse();
  const { blick } = achse;
  const [raum, setRaum] = useState(0);

  useLayoutEffect(() => {
    const element = rollen.current!;
    const messen = () => {
      const neu = element.clientHeight - LINEAL_HOEHE;
      // Less is not worth drawing all lanes anew while the panel is being resized.
      setRaum((bisher) => (Math.abs(neu - bisher) > 2 ? neu : bisher));
    };
    messen();
    const beobachter = new ResizeObserver(messen);
    beobachter.observe(element);
    const enden = [
      () => beobachter.disconnect(),
      blick.verbinden({ rollen: element, inhalt: inhalt.current!, bahnen: bahnen.current! }),
      radFolgen(blick, element),
      abspielkopfFolgen(blick),
    ];
    return () => {
      for (const beenden of enden) beenden();
    };
  }, [blick, rollen, inhalt, bahnen]);

  const bereich = useEditor((stand) => stand.bereich);
  const projekt = useEditor((stand) => stand.projektMarke);
  const sequenz = useEditor(({ project }) => project.aktiveSequenz);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these has its own place
  useLayoutEffect(() => blick.scrollen(editorStore.getState().scrollX), [blick, bereich, projekt, sequenz]);

  useEffect(() => achsenhakenSetzen(achse), [achse]);
  return raum;
}
