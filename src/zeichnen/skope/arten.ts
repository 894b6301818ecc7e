import { zeichneHistogramm, zeichneParade, zeichneWellenform } from './kurven.ts';
import { zeichneVektorskop } from './vektorskop.ts';

/** A way to measure the monitor's picture. */
export interface Skopart {
  id: string;
  name: string;
  hilfe: string;
  /** Its size in pixels. */
  breite: number;
  hoehe: number;
  /** Draws it from a small copy of the picture. */
  zeichnen: (stift: CanvasRenderingContext2D, probe: ImageData) => void;
}

/** The scopes in display order. */
export const SKOP_ARTEN: readonly Skopart[] = [
  {
    id: 'welle',
    name: 'Waveform',
    hilfe: 'Helligkeit über die Bildbreite, alle Kanäle übereinander.',
    breite: 240,
    hoehe: 120,
    zeichnen: zeichneWellenform,
  },
  {
    id: 'parade',
    name: 'RGB-Parade',
    hilfe: 'Rot, Grün und Blau nebeneinander — zeigt Farbstiche sofort.',
    breite: 258,
    hoehe: 120,
    zeichnen: zeichneParade,
  },
  {
    id: 'vektor',
    name: 'Vektorskop',
    hilfe: 'Farbton und Sättigung. Die Linie zeigt den Hautton.',
    breite: 132,
    hoehe: 132,
    zeichnen: zeichneVektorskop,
  },
  {
    id: 'histogramm',
    name: 'Histogramm',
    hilfe: 'Wie viele Bildpunkte auf welcher Helligkeit liegen.',
    breite: 200,
    hoehe: 104,
    zeichnen: zeichneHistogramm,
  },
];
