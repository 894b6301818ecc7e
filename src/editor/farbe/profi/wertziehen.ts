import type { PointerEvent as ReactZeiger } from 'react';
import { editorStore } from '../../store/store.ts';
import { wertzugMelden } from '../../ziehen/wertzug.ts';
import { zeigerVerfolgen } from '../../ziehen/zeiger.ts';

/** With Shift a value follows the hand this much slower. */
export const FEIN = 0.25;

/**
 * Lets the hand change a value from a press on. All of it is one undo step, which Escape takes back. `sofort` tells
 * that the press itself changes something.
 */
export function wertZiehen(
  druck: ReactZeiger<Element>,
  bewegen: (zeiger: PointerEvent | ReactZeiger<Element>) => void,
  sofort = false,
): void {
  if (druck.button !== 0) return;
  let zieht = false;
  const beginnen = () => {
    if (!zieht) wertzugMelden(true);
    zieht = true;
  };
  const ende = new AbortController();
  const loslassen = zeigerVerfolgen(
    druck,
    (zeiger) => {
      beginnen();
      bewegen(zeiger);
    },
    () => {
      ende.abort();
      if (zieht) wertzugMelden(false);
    },
  );
  window.addEventListener(
    'keydown',
    (taste) => {
      if (taste.key !== 'Escape') return;
      // The editor's own Escape would also drop the selection.
      taste.preventDefault();
      taste.stopImmediatePropagation();
      if (zieht) editorStore.getState().gesteVerwerfen();
      loslassen();
    },
    { capture: true, signal: ende.signal },
  );
  if (!sofort) return;
  beginnen();
  bewegen(druck);
}
