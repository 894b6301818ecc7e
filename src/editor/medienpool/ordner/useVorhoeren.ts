import { useCallback, useEffect, useRef, useState } from 'react';
import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import { fileUrl } from '../../../lib/medien/adresse.ts';
import { editorStore } from '../../store/store.ts';
import { alleinHoeren } from '../../wiedergabe/allein.ts';

const LAUTSTAERKE = 0.8;

/** Plays one file at a time. Gives the path of the one that is heard, and what a press on a play button does. */
export function useVorhoeren() {
  const [gehoert, setGehoert] = useState<string | null>(null);
  const ton = useRef<HTMLAudioElement | null>(null);

  const anhalten = useCallback(() => {
    ton.current?.pause();
    ton.current = null;
    setGehoert(null);
  }, []);
  // The panel goes, or another tab hides it.
  useEffect(() => anhalten, [anhalten]);

  function umschalten({ pfad, name }: Bibliothekseintrag) {
    anhalten();
    if (gehoert === pfad) return;
    const neuer = new Audio(fileUrl(pfad));
    neuer.volume = LAUTSTAERKE;
    const ende = () => ton.current === neuer && anhalten();
    neuer.onended = ende;
    neuer.onerror = () => {
      if (ton.current !== neuer) return;
      anhalten();
      editorStore.getState().setFehler(`Diese Datei lässt sich nicht abspielen: ${name}`);
    };
    alleinHoeren(anhalten);
    ton.current = neuer;
    setGehoert(pfad);
    neuer.play().catch(ende);
  }

  return { gehoert, umschalten };
}
