import type { PointerEvent as ReactZeiger } from 'react';

/** Pixels that a click may slip before it counts as a drag. */
export const ZIEHSCHWELLE = 2;

/**
 * Follows the pointer from a press on an element until it lets go, however that happens. `bewegen` gets the latest
 * place, at most once per frame and once more at the end. Gives the way to stop before that.
 */
export function zeigerVerfolgen(
  { currentTarget: flaeche, pointerId }: Pick<ReactZeiger<Element>, 'currentTarget' | 'pointerId'>,
  bewegen: (zeiger: PointerEvent) => void,
  beenden?: () => void,
): () => void {
  const ende = new AbortController();
  const { signal } = ende;
  let wartend: PointerEvent | null = null;
  let bild = 0;
  const liefern = () => {
    const zeiger = wartend;
    wartend = null;
    bild = 0;
    if (zeiger) bewegen(zeiger);
  };
  const aufhoeren = () => {
    if (signal.aborted) return;
    ende.abort();
    cancelAnimationFrame(bild);
    if (flaeche.hasPointerCapture(pointerId)) flaeche.releasePointerCapture(pointerId);
    beenden?.();
  };
  const losgelassen = () => {
    try {
      liefern();
    } finally {
      aufhoeren();
    }
  };

  try {
    flaeche.setPointerCapture(pointerId);
  } catch {
    // The pointer may have gone already; its next move without a button ends the drag.
  }
  window.addEventListener(
    'pointermove',
    (zeiger) => {
      if (zeiger.pointerId !== pointerId) return;
      // Somebody else may have got the release.
      if (zeiger.buttons === 0) return losgelassen();
      wartend = zeiger;
      bild ||= requestAnimationFrame(liefern);
    },
    { signal },
  );
  // An element that vanishes under the hand hears nothing any more, but the page does.
  document.addEventListener(
    'lostpointercapture',
    (verlust) => verlust.pointerId === pointerId && losgelassen(),
    { capture: true, signal },
  );
  return aufhoeren;
}
