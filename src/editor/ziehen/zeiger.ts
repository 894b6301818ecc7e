import type { PointerEvent as ReactZeiger } from 'react';

/** Follows the pointer from a press on an element until it lets go, however that happens. */
export function zeigerVerfolgen(
  { currentTarget: flaeche, pointerId }: ReactZeiger<HTMLElement>,
  bewegen: (zeiger: PointerEvent) => void,
  beenden?: () => void,
): void {
  const ende = new AbortController();
  flaeche.setPointerCapture(pointerId);
  window.addEventListener('pointermove', bewegen, { signal: ende.signal });
  flaeche.addEventListener(
    'lostpointercapture',
    () => {
      ende.abort();
      beenden?.();
    },
    { once: true },
  );
}
