import { useLayoutEffect, useState } from 'react';
import type { Rechteck } from '../../../lib/projekt/typen.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useLeinwand } from '../leinwand.ts';

/** How the picture is shown: what lies over it counts in screen points from its upper left corner. */
export interface Sichtfeld {
  /** Screen points for a pixel of the frame. */
  k: number;
  /** What of the picture and the ground around it can be seen. */
  sicht: Rechteck;
}

/** Follows the picture's size, and its place while it is larger than the stage. */
export function useSichtfeld(): Sichtfeld | null {
  const leinwand = useLeinwand();
  const breite = useEditor(({ project }) => project.settings.width);
  const [feld, setFeld] = useState<Sichtfeld | null>(null);
  useLayoutEffect(() => {
    const buehne = leinwand?.closest('[data-monitorbuehne]');
    if (!leinwand || !buehne) return;
    const messen = () => {
      const bild = leinwand.getBoundingClientRect();
      const ganz = buehne.getBoundingClientRect();
      setFeld({
        k: bild.width / breite,
        sicht: { x: ganz.x - bild.x, y: ganz.y - bild.y, b: buehne.clientWidth, h: buehne.clientHeight },
      });
    };
    messen();
    const groesse = new ResizeObserver(messen);
    groesse.observe(leinwand);
    groesse.observe(buehne);
    buehne.addEventListener('scroll', messen, { passive: true });
    return () => {
      groesse.disconnect();
      buehne.removeEventListener('scroll', messen);
    };
  }, [leinwand, breite]);
  return feld;
}
