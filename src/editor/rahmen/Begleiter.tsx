import { useEffect } from 'react';
import { begleiten } from './begleitung.ts';
import { useAutomatischSpeichern } from './useAutomatischSpeichern.ts';

/** Accompanies the editor while its page stands. It draws nothing, so that saving goes on whatever fails beside it. */
export function Begleiter() {
  useEffect(begleiten, []);
  useAutomatischSpeichern();
  return null;
}
