import { type RefObject, useEffect } from 'react';
import { klangLoesen } from '../wiedergabe/klangkette.ts';

/** Lets the sound of a player go with it. */
export function useKlangende(spieler: RefObject<HTMLMediaElement | null>): void {
  useEffect(() => {
    const element = spieler.current;
    return () => {
      if (element) klangLoesen(element);
    };
  }, [spieler]);
}
