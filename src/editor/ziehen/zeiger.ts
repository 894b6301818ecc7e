import type { PointerEvent as ReactZeiger } from 'react';

/** Pixels that a click may slip before it counts as a drag. */
export const ZIEHSCHWELLE = 2;

/** Follows the pointer from a press on an element until it lets go, however that happens; gives the way to end it before. */
export function zeigerVerfolgen(
  { currentTarget: flaeche, pointerId }: ReactZeiger<Element>,
  bewegen: (zeiger: PointerEvent) => void,
  beenden?: () => void,
): () => void {
  const ende = new AbortController();
  const { signal } = ende;
  const loslassen = () => {
    if (signal.aborted) return;
    ende.abort();
    if (flaeche.hasPointerCapture(pointerId)) flaeche.releasePointerCapture(pointerId);
    beenden?.();
  };
  flaeche.setPointerCapture(pointerId);
  window.addEventListener(
    'pointermove',
    (zeiger) => {
      if (zeiger.pointerId !== pointerId) return;
      // Somebody else may have got the release.
      if (zeiger.buttons === 0) loslassen();
      else bewegen(zeiger);
    },
    { signal },
  );
  // An element that vanishes under the hand hears nothing any more, but the page does.
  document.addEventListener(
    'lostpointercapture',
    (verlust) => verlust.pointerId === pointerId && loslassen(),
    {
      capture: true,
      signal,
    },
  );
  return loslassen;
}
