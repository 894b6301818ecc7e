import { useStore } from 'zustand';
import type { Laufbild } from '../lauf/lauf.ts';
import { auswertung } from './auswertung.ts';
import { bahnensuche } from './layoutanwenden.ts';

/** The analysis of the recording that runs now, with how far it is; undefined while there is none. */
export function useAuswertung(): Laufbild | undefined {
  const laeufe: Laufbild[] = [useStore(auswertung), useStore(bahnensuche)];
  return laeufe.find(({ phase }) => phase === 'laeuft');
}
