/** Where and with which pointer a gesture began. */
export type Druck = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;

/** What a gesture does while the pointer is held. */
export interface Zug {
  /** Called at most once per frame with the latest position, and once more for the last one. */
  bewegen: (ereignis: PointerEvent) => void;
  /** Called once, however the gesture ends. */
  beenden?: () => void;
}

/** Pixels beyond which a press becomes a drag. */
export const ZIEHSCHWELLE = 2;

/**
 * Follows the pointer from a press to its release. `flaeche` takes the pointer: an element that stays, since
 * the clip under the hand may be drawn anew on another lane. Meanwhile the pointer keeps the shape `zeiger`.
 */
export function zugVerfolgen(
  { pointerId }: Druck,
  flaeche: HTMLElement,
  { bewegen, beenden }: Zug,
  zeiger = '',
): void {
  flaeche.style.cursor = zeiger;
  try {
    flaeche.setPointerCapture(pointerId);
  } catch {
    // The pointer may be gone already; the gesture then lives from the window's events alone.
  }
  let letztes: PointerEvent | null = null;
  let bild = 0;

  const liefern = () => {
    bild = 0;
    const ereignis = letztes;
    letztes = null;
    if (ereignis) bewegen(ereignis);
  };
  const bewegt = (ereignis: PointerEvent) => {
    if (ereignis.pointerId !== pointerId) return;
    letztes = ereignis;
    bild ||= requestAnimationFrame(liefern);
  };
  const fertig = (ereignis: PointerEvent) => {
    if (ereignis.pointerId !== pointerId) return;
    window.removeEventListener('pointermove', bewegt);
    window.removeEventListener('pointerup', fertig);
    window.removeEventListener('pointercancel', fertig);
    cancelAnimationFrame(bild);
    flaeche.style.cursor = '';
    liefern();
    beenden?.();
  };
  window.addEventListener('pointermove', bewegt);
  window.addEventListener('pointerup', fertig);
  window.addEventListener('pointercancel', fertig);
}

/**
 * Two gestures that begin at the same place: the first movement says which one is meant, up and down or to
 * the side. Without any it was a click, and that belongs to the one to the side.
 */
export function zugNachRichtung(druck: Druck, senkrecht: () => Zug, seitlich: () => Zug): Zug {
  let gewaehlt: Zug | null = null;
  return {
    bewegen(jetzt) {
      const dx = Math.abs(jetzt.clientX - druck.clientX);
      const dy = Math.abs(jetzt.clientY - druck.clientY);
      if (!gewaehlt && Math.max(dx, dy) <= ZIEHSCHWELLE) return;
      gewaehlt ??= dy >= dx ? senkrecht() : seitlich();
      gewaehlt.bewegen(jetzt);
    },
    beenden() {
      gewaehlt ??= seitlich();
      gewaehlt.beenden?.();
    },
  };
}
