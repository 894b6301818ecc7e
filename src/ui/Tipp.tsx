import { Tooltip } from '@base-ui/react/tooltip';
import { useEffect, useState } from 'react';
import { klassen } from './klassen.ts';
import schwebend from './schwebend.module.css';
import styles from './Tipp.module.css';

/** The pointer rests this long before a tooltip comes, in milliseconds. */
const RUHE = 450;
/** Within this time after one tooltip the next comes at once. */
const NACHLAUF = 300;
/** On wider elements, such as a long clip, the tooltip stands at the pointer and not in the middle, in pixels. */
const BREIT = 320;

type Anker = HTMLElement | { getBoundingClientRect: () => DOMRect };

function ankerFuer(element: HTMLElement, zeigerX: number | null): Anker {
  const { left, right, width } = element.getBoundingClientRect();
  if (width <= BREIT || zeigerX === null || zeigerX < left || zeigerX > right) return element;
  return {
    getBoundingClientRect() {
      const { top, height } = element.getBoundingClientRect();
      return new DOMRect(zeigerX, top, 0, height);
    },
  };
}

/**
 * The one tooltip of a window. It shows the `data-tipp` of whatever the pointer rests on or the keyboard has
 * reached, so that a timeline with thousands of clips pays nothing for them.
 */
export function Tippebene() {
  const [ziel, setZiel] = useState<Anker | null>(null);
  const [text, setText] = useState('');

  useEffect(() => {
    let unter: HTMLElement | null = null;
    let uhr = 0;
    let zuletztOffen = -NACHLAUF;
    let offen = false;
    let zeigerX: number | null = null;
    let ruht = false;

    const zeigen = (element: HTMLElement) => {
      if (!element.isConnected || !element.dataset.tipp || stehtSchonDa(element)) return;
      offen = true;
      setText(element.dataset.tipp);
      setZiel(ankerFuer(element, zeigerX));
    };
    const verbergen = () => {
      clearTimeout(uhr);
      if (offen) zuletztOffen = performance.now();
      offen = false;
      setZiel(null);
    };
    const suchen = (ereignis: Event) => {
      const element = (ereignis.target as Element | null)?.closest?.<HTMLElement>('[data-tipp]') ?? null;
      if (ruht || element === unter) return;
      verbergen();
      unter = element;
      if (!element) return;
      const gleich = performance.now() - zuletztOffen < NACHLAUF;
      uhr = window.setTimeout(zeigen, gleich ? 0 : RUHE, element);
    };
    const fokus = (ereignis: FocusEvent) => {
      if (!(ereignis.target instanceof Element) || !ereignis.target.matches(':focus-visible')) return;
      ruht = false;
      suchen(ereignis);
    };

    const zeiger = (ereignis: PointerEvent) => {
      zeigerX = ereignis.clientX;
      if (!ruht) return;
      ruht = false;
      suchen(ereignis);
    };
    // What slips under the pointer after a click is nothing that the user points at. And after a drop the browser
    // claims that the pointer is back where the drag began, until it really moves.
    const losgelassen = () => {
      ruht = true;
    };

    document.addEventListener('pointermove', zeiger, { passive: true });
    for (const name of ['pointerup', 'dragend']) document.addEventListener(name, losgelassen, true);
    document.addEventListener('pointerover', suchen);
    document.addEventListener('focusin', fokus);
    document.documentElement.addEventListener('pointerleave', suchen);
    const ende = ['pointerdown', 'keydown', 'wheel', 'dragstart'] as const;
    for (const name of ende) document.addEventListener(name, verbergen, { capture: true, passive: true });
    return () => {
      clearTimeout(uhr);
      document.removeEventListener('pointermove', zeiger);
      for (const name of ['pointerup', 'dragend']) document.removeEventListener(name, losgelassen, true);
      document.removeEventListener('pointerover', suchen);
      document.removeEventListener('focusin', fokus);
      document.documentElement.removeEventListener('pointerleave', suchen);
      for (const name of ende) document.removeEventListener(name, verbergen, { capture: true });
    };
  }, []);

  return (
    <Tooltip.Root open={ziel !== null}>
      <Tooltip.Portal>
        <Tooltip.Positioner
          className={styles.lage}
          anchor={ziel}
          side="bottom"
          sideOffset={6}
          collisionPadding={6}
        >
          <Tooltip.Popup className={klassen(schwebend.flaeche, styles.tipp)}>{text}</Tooltip.Popup>
        </Tooltip.Positioner>
      </Tooltip.Portal>
    </Tooltip.Root>
  );
}

/** A tooltip that only repeats words which fit on the screen says nothing. */
function stehtSchonDa(element: HTMLElement): boolean {
  const abgeschnitten = [element, ...element.querySelectorAll('*')].some(
    (e) => e.scrollWidth > e.clientWidth,
  );
  return element.textContent === element.dataset.tipp && !abgeschnitten;
}
