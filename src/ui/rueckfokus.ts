/**
 * Where the focus goes when something floating closes: back to what the keyboard had reached before it, else nowhere.
 * Left to itself it would return to the last control that ever had it, and Space would press that one.
 */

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

/** Within these milliseconds after a key, what it removes has gone. */
const ABGANG_MS = 250;

/** For `finalFocus` of everything that floats. */
export function rueckfokus(): HTMLElement | false {
  for (const halt of erreicht.toReversed()) {
    const element = nochDa(halt);
    if (element) return element as HTMLElement;
  }
  return false;
}

/** Follows the focus in a page; gives the function that ends it. */
export function fokusVerfolgen(seite: Document): () => void {
  let mitZeiger = false;
  /** When a key has removed what it was pressed on, the keyboard goes on from there and not from the top of the page. */
  const weitergehen = (gedrueckt: EventTarget | null) => {
    const letztes = erreicht.at(-1)?.element;
    if (letztes !== gedrueckt || letztes?.isConnected !== false || seite.activeElement !== seite.body) return;
    const naechstes = rueckfokus();
    if (naechstes) naechstes.focus();
  };
  const hoerer = {
    pointerdown: () => {
      mitZeiger = true;
      erreicht = [];
    },
    keydown: ({ target, key }: Event & { key?: string }) => {
      mitZeiger = false;
      // Escape gives the keys back to the film.
      if (key !== 'Escape') setTimeout(weitergehen, ABGANG_MS, target);
    },
    focusin: ({ target }: Event) => {
      if (mitZeiger) return;
      const element = target as Element;
      erreicht = [
        ...erreicht.filter((halt) => halt.element !== element && nochDa(halt)),
        { element, reihe: nachbarn(element) },
      ];
    },
    focusout: ({ target }: Event) =>
      queueMicrotask(() => {
        // Let go on purpose; what closes only takes the focus with it.
        if (seite.activeElement === seite.body && bleibt(target as Element)) erreicht = [];
      }),
  };
  const alle = Object.entries(hoerer);
  for (const [art, tun] of alle) seite.addEventListener(art, tun, true);
  return () => {
    for (const [art, tun] of alle) seite.removeEventListener(art, tun, true);
  };
}
