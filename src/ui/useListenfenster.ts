import { useCallback, useEffect, useRef, useState } from 'react';
import { type Listenblick, type Listenfenster, listenfenster } from './listenfenster.ts';

interface Wie {
  /** The cells lie side by side instead of in rows. */
  quer?: boolean;
  /** This cell comes into sight whenever it is another one. */
  gezeigt?: number;
}

/** The nearest element around a list that scrolls it. */
function rollbereich(liste: Element, quer: boolean): Element {
  for (let eines = liste.parentElement; eines; eines = eines.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(eines);
    if (/auto|scroll/.test(quer ? overflowX : overflowY)) return eines;
  }
  return document.documentElement;
}

/** Where the list stands in its scrolling element, along the way that it scrolls. */
function messen(liste: Element, rollen: Element, quer: boolean) {
  const { gridTemplateColumns, columnGap, rowGap } = getComputedStyle(liste);
  const [zelle, ganze, sicht] = [liste.firstElementChild ?? liste, liste, rollen].map((element) =>
    element.getBoundingClientRect(),
  ) as [DOMRect, DOMRect, DOMRect];
  return quer
    ? {
        hoehe: zelle.width + (Number.parseFloat(columnGap) || 0),
        jeReihe: 1,
        anfang: sicht.left - ganze.left,
        laenge: sicht.width,
      }
    : {
        hoehe: zelle.height + (Number.parseFloat(rowGap) || 0),
        jeReihe: gridTemplateColumns.split(' ').length,
        anfang: sicht.top - ganze.top,
        laenge: sicht.height,
      };
}

/**
 * Draws of a long list only what is in sight: thousands of cells would be asked at every frame whether they change.
 * All have to be of one size. Give `ref` and `style` to the list, and draw its cells from `von` to `bis`.
 */
export function useListenfenster(anzahl: number, { quer = false, gezeigt = -1 }: Wie = {}) {
  const [blick, setBlick] = useState<Listenblick | null>(null);
  const liste = useRef<HTMLElement | null>(null);

  const ref = useCallback(
    (element: HTMLElement | null) => {
      liste.current = element;
      if (!element) return;
      const rollen = rollbereich(element, quer);
      let gezogen = false;
      const nachsehen = () => {
        const { hoehe, jeReihe, anfang, laenge } = messen(element, rollen, quer);
        if (!hoehe || !laenge) return;
        const von = Math.max(0, Math.floor(anfang / hoehe));
        const bis = Math.max(von + 1, Math.ceil((anfang + laenge) / hoehe));
        setBlick((alt) => {
          // A cell that goes while it is dragged would never tell of the drag's end.
          const neu =
            alt && gezogen
              ? { hoehe, jeReihe, von: Math.min(alt.von, von), bis: Math.max(alt.bis, bis) }
              : { hoehe, jeReihe, von, bis };
          const gleich =
            alt && Object.entries(neu).every(([feld, wert]) => alt[feld as keyof Listenblick] === wert);
          return gleich ? alt : neu;
        });
      };
      const ziehen = ({ type }: Event) => {
        gezogen = type === 'dragstart';
        nachsehen();
      };
      nachsehen();
      const groesse = new ResizeObserver(nachsehen);
      groesse.observe(element);
      groesse.observe(rollen);
      rollen.addEventListener('scroll', nachsehen, { passive: true });
      element.addEventListener('dragstart', ziehen);
      element.addEventListener('dragend', ziehen);
      return () => {
        groesse.disconnect();
        rollen.removeEventListener('scroll', nachsehen);
        element.removeEventListener('dragstart', ziehen);
        element.removeEventListener('dragend', ziehen);
      };
    },
    [quer],
  );

  const gemessen = blick !== null;
  const zuletzt = useRef(-1);
  useEffect(() => {
    // A list that was only hidden stays where it was scrolled to.
    if (!liste.current || !gemessen || gezeigt === zuletzt.current) return;
    zuletzt.current = gezeigt;
    if (gezeigt < 0) return;
    const rollen = rollbereich(liste.current, quer);
    const { hoehe, jeReihe, anfang, laenge } = messen(liste.current, rollen, quer);
    const davor = Math.floor(gezeigt / jeReihe) * hoehe - anfang;
    const weg = Math.min(davor, Math.max(0, davor + hoehe - laenge));
    rollen.scrollBy(quer ? { left: weg } : { top: weg });
  }, [gemessen, gezeigt, quer]);

  const { von, bis, davor, danach }: Listenfenster = listenfenster(anzahl, blick);
  const style = quer
    ? { paddingLeft: davor, paddingRight: danach }
    : { paddingTop: davor, paddingBottom: danach };
  return { ref, style, von, bis };
}
