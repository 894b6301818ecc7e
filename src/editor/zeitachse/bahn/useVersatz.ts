import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import type { Bahnansicht } from '../blick.ts';
import type { Bahnclips } from '../geometrie/bahnclips.ts';
import { gemeinsamerVersatz } from '../geometrie/versatz.ts';
import { baldMalen } from './malreihe.ts';

/** Milliseconds without a change after which a lane is drawn anew in its new place. */
const RUHE = 200;

/**
 * What a lane is drawn for, and how many seconds further on that is shown. While the hand moves all its clips
 * together, their pictures only move along; they are drawn anew when it rests, or when they no longer fill the view.
 */
export function useVersatz(inhalt: Bahnclips, { bis, sichtbar }: Bahnansicht): [Bahnclips, number] {
  const [gemalt, setGemalt] = useState(inhalt);
  const versatz = gemeinsamerVersatz(gemalt, inhalt);
  const traegt = versatz !== null && Math.abs(versatz) <= (bis - sichtbar.bis) / 2;
  if (!traegt) setGemalt(inhalt);

  const steht = gemalt === inhalt;
  useEffect(() => {
    if (steht) return;
    let lassen = () => {};
    const ruhe = setTimeout(() => {
      lassen = baldMalen(() => flushSync(() => setGemalt(inhalt)), true);
    }, RUHE);
    return () => {
      clearTimeout(ruhe);
      lassen();
    };
  }, [steht, inhalt]);
  return traegt ? [gemalt, versatz] : [inhalt, 0];
}
