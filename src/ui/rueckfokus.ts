/**
 * Where the focus goes when something floating closes: back to what the keyboard had reached before it, else nowhere.
 * Left to itself it would return to the last control that ever had it, and Space would press that one.
 */

/** What has got the focus by keyboard, the newest last. */
let erreicht: Element[] = [];

const bleibt = (element: Element): boolean => element.isConnected && !element.closest('[data-closed]');

/** For `finalFocus` of everything that floats. */
export const rueckfokus = (): HTMLElement | false => (erreicht.findLast(bleibt) as HTMLElement) ?? false;

/** Follows the focus in a page; gives the function that ends it. */
export function fokusVerfolgen(seite: Document): () => void {
  let mitZeiger = false;
  const hoerer = {
    pointerdown: () => {
      mitZeiger = true;
      erreicht = [];
    },
    keydown: () => {
      mitZeiger = false;
    },
    focusin: ({ target }: Event) => {
      if (!mitZeiger)
        erreicht = [
          ...erreicht.filter((element) => element !== target && element.isConnected),
          target as Element,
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
