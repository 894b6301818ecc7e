import { useCallback, useState } from 'react';

const STUECK = 120;

/**
 * Shows a long list little by little: gives how many entries to draw, and the ref of an element behind them that asks
 * for more when it comes near. Another `liste` begins anew.
 */
export function useNachschub(liste: string) {
  const [stand, setStand] = useState({ liste, menge: STUECK });
  const menge = stand.liste === liste ? stand.menge : STUECK;
  const ende = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return;
      const waechter = new IntersectionObserver(
        ([sicht]) => sicht?.isIntersecting && setStand({ liste, menge: menge + STUECK }),
        { rootMargin: '600px' },
      );
      waechter.observe(element);
      return () => waechter.disconnect();
    },
    [liste, menge],
  );
  return { menge, ende };
}
