import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { useAchse } from '../achse.ts';
import type { Bahnansicht } from '../blick.ts';
import { baldMalen } from './malreihe.ts';

/**
 * What a lane is drawn for. When the view changes, the lanes follow one after the other, so that no frame has to
 * draw them all; until its turn comes a lane stays as it is, stretched to the new zoom.
 */
export function useAnsicht(): Bahnansicht {
  const { blick } = useAchse();
  const [ansicht, setAnsicht] = useState(blick.lesen);
  useEffect(() => {
    let gesehen: Bahnansicht | null = null;
    let lassen = () => {};
    // At once, since the queue counts what each of its tasks takes.
    const folgen = () => flushSync(() => setAnsicht(blick.lesen()));
    const pruefen = () => {
      if (blick.lesen() === gesehen) return;
      gesehen = blick.lesen();
      lassen = baldMalen(folgen, true);
    };
    pruefen();
    const abmelden = blick.abonnieren(pruefen);
    return () => {
      abmelden();
      lassen();
    };
  }, [blick]);
  return ansicht;
}
