/**
 * Where the focus goes when something floating closes: back to what the keyboard had reached before it, else nowhere.
 * Left to itself it would return to the last control that ever had it, and Space would press that one.
 */

import { type RefObject, useEffect } from 'react';
import { nachbarn } from './tabhalt.ts';

interface Halt {
  element: Element;
  /** The buttons of its group, itself among them. */
  reihe: readonly Element[];
}

/** What has got the focus by keyboard, the newest last. */
let erreicht: Halt[] = [];

const bleibt = (element: Element): boolean => element.isConnected && !element.closest('[data-closed]');

/** The element itself; when it has gone, what follows in its group, else what comes before it. */
function nochDa({ element, reihe }: Halt): Element | undefined {
  if (bleibt(element)) return element;
  const stelle = reihe.indexOf(element);
  return reihe.slice(stelle + 1).find(bleibt) ?? reihe.slice(0, Math.max(0, stelle)).findLast(bleibt);
}

/** For `finalFocus` of everything that floats. */
export function rueckfokus(): HTMLElement | false {
  for (const halt of erreicht.toReversed()) {
    const element = nochDa(halt);
    if (element) return element as HTMLElement;
  }
  return false;
}

/** Lets a dialog's keys go as soon as it closes: while it still fades out, what is typed is no longer for it. */
export function useFokusende(offen: boolean, fenster: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    if (!offen) return;
    return () => {
      const halter = document.activeElement;
      if (halter instanceof HTMLElement && fenster.current?.contains(halter)) halter.blur();
    };
  }, [offen, fenster]);
}

function weitergehen(): void {
  const naechstes = document.activeElement === document.body && rueckfokus();
  if (naechstes) naechstes.focus();
}

/** Follows the focus in a page; gives the function that ends it. */
export function fokusVerfolgen(seite: Document): () => void {
  let mitZeiger = false;
  let taste = '';
  const hoerer = {
    pointerdown: () => {
      mitZeiger = true;
      erreicht = [];
    },
    keydown: ({ key }: Event & { key?: string }) => {
      mitZeiger = false;
      taste = key ?? '';
    },
    focusin: ({ target }: Event) => {
      if (mitZeiger) return;
      const element = target as Element;
      erreicht = [
        ...erreicht.filter((halt) => halt.element !== element && nochDa(halt)),
        { element, reihe: nachbarn(element) },
      ];
    },
    focusout: ({ target, relatedTarget }: Event & { relatedTarget?: EventTarget | null }) => {
      // On its way from one control to the next the focus is nowhere for a moment.
      if (relatedTarget) return;
      queueMicrotask(() => {
        const element = target as Element;
        if (seite.activeElement !== seite.body) return;
        // Let go on purpose; what closes only takes the focus with it.
        if (bleibt(element)) erreicht = [];
        // What has gone leaves the keyboard where it was, not at the top of the page. Escape gives the keys to the film.
        else if (!element.isConnected && !mitZeiger && taste !== 'Escape') setTimeout(weitergehen);
      });
    },
  };
  const alle = Object.entries(hoerer);
  for (const [art, tun] of alle) seite.addEventListener(art, tun, true);
  return () => {
    for (const [art, tun] of alle) seite.removeEventListener(art, tun, true);
  };
}
