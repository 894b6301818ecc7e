import { useEffect, useState } from 'react';
import { luma } from '../../../lib/farbe/farbe.ts';
import { editorStore } from '../../store/store.ts';

/** The picture rests this long before it is counted. */
const RUHE_MS = 120;
const PROBENBREITE = 200;
const FAECHER = 64;

/** How many pixels of the monitor's picture are how bright, all in all and in each channel. */
export type Histogramm = Record<'m' | 'r' | 'g' | 'b', number[]>;

function zaehlen({ data }: ImageData): Histogramm {
  const leer = () => Array<number>(FAECHER).fill(0);
  const faecher = { m: leer(), r: leer(), g: leer(), b: leer() };
  const breite = 256 / FAECHER;
  for (let i = 0; i < data.length; i += 4) {
    const [r, g, b] = [data[i]!, data[i + 1]!, data[i + 2]!];
    const werte = { m: luma([r, g, b]), r, g, b };
    for (const kanal of ['m', 'r', 'g', 'b'] as const) faecher[kanal][Math.floor(werte[kanal] / breite)]!++;
  }
  return faecher;
}

/** Counts the monitor's picture whenever it has come to rest; null until the first time. */
export function useHistogramm(): Histogramm | null {
  const [histogramm, setHistogramm] = useState<Histogramm | null>(null);
  useEffect(() => {
    let gezaehlt = -1;
    let gesehen = -1;
    // Only the monitor knows when its picture is there: a file may take long to find it.
    const uhr = setInterval(() => {
      const gezeichnet = window.__velmoBilder?.n ?? 0;
      const ruht = gezeichnet === gesehen;
      gesehen = gezeichnet;
      if (!ruht || gezeichnet === gezaehlt || editorStore.getState().vorschauGrob) return;
      gezaehlt = gezeichnet;
      const bild = window.__velmoBild?.(PROBENBREITE);
      if (bild) setHistogramm(zaehlen(bild));
    }, RUHE_MS);
    return () => clearInterval(uhr);
  }, []);
  return histogramm;
}
