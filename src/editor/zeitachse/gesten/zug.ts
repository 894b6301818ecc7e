import { editorStore } from '../../store/store.ts';
import { ZIEHSCHWELLE, zeigerVerfolgen } from '../../ziehen/zeiger.ts';
import type { Achsenblick } from '../blick.ts';

/** Where and with which pointer a gesture began. */
export type Druck = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;

/** What a gesture does while the pointer is held. */
export interface Zug {
  /** Called at most once per frame with the latest position, and once more for the last one. */
  bewegen: (ereignis: PointerEvent) => void;
  /** Called once, however the gesture ends; `verworfen` when the user has taken it back. */
  beenden?: (verworfen: boolean) => void;
  /** The directions in which the lanes scroll along when the pointer comes to their edge. */
  rollt?: 'quer' | 'frei';
}

/**
 * Follows the pointer from a press to its release. `flaeche` takes the pointer: an element that stays, since
 * the clip under the hand may be drawn anew on another lane. Meanwhile the pointer keeps the shape `zeiger`.
 * Escape takes back what the gesture has done.
 */
export function zugVerfolgen(
  blick: Achsenblick,
  druck: Druck,
  flaeche: HTMLElement,
  zug: Zug,
  zeiger = '',
): void {
  flaeche.style.cursor = zeiger;
  const loslassen = blick.halten();
  let bild = 0;
  let verworfen = false;
  const ende = new AbortController();
  const folgen = (jetzt: PointerEvent) => {
    cancelAnimationFrame(bild);
    // At an edge the lanes go on under a resting hand.
    if (zug.rollt && blick.mitrollen(jetzt, druck, zug.rollt === 'frei'))
      bild = requestAnimationFrame(() => folgen(jetzt));
    zug.bewegen(jetzt);
  };
  const aufhoeren = zeigerVerfolgen({ currentTarget: flaeche, pointerId: druck.pointerId }, folgen, () => {
    ende.abort();
    cancelAnimationFrame(bild);
    flaeche.style.cursor = '';
    try {
      zug.beenden?.(verworfen);
    } finally {
      loslassen();
    }
  });
  const taste = (ereignis: KeyboardEvent) => {
    if (ereignis.key !== 'Escape') return;
    // The editor's own Escape would also drop the selection.
    ereignis.preventDefault();
    ereignis.stopImmediatePropagation();
    verworfen = true;
    editorStore.getState().gesteVerwerfen();
    aufhoeren();
  };
  window.addEventListener('keydown', taste, { capture: true, signal: ende.signal });
}

/**
 * Two gestures that begin at the same place: the first movement says which one is meant, up and down or to
 * the side. Without any it was a click, and that belongs to the one to the side.
 */
export function zugNachRichtung(druck: Druck, senkrecht: () => Zug, seitlich: () => Zug): Zug {
  let gewaehlt: Zug | null = null;
  return {
    get rollt() {
      return gewaehlt?.rollt;
    },
    bewegen(jetzt) {
      const dx = Math.abs(jetzt.clientX - druck.clientX);
      const dy = Math.abs(jetzt.clientY - druck.clientY);
      if (!gewaehlt && Math.max(dx, dy) <= ZIEHSCHWELLE) return;
      gewaehlt ??= dy >= dx ? senkrecht() : seitlich();
      gewaehlt.bewegen(jetzt);
    },
    beenden(verworfen) {
      gewaehlt ??= seitlich();
      gewaehlt.beenden?.(verworfen);
    },
  };
}
