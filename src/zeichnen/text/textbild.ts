import type { TextStil } from '../../lib/projekt/stile.ts';
import { type Ausschnittbild, ausschnittPng } from '../ausschnitt.ts';
import { drawText } from './zeichnen.ts';

/** A title style in its whole frame, without the highlight of spoken words. */
export function textToPng(stil: Partial<TextStil>, breite: number, hoehe: number): string {
  const flaeche = document.createElement('canvas');
  Object.assign(flaeche, { width: breite, height: hoehe });
  drawText(flaeche.getContext('2d')!, stil, breite, hoehe);
  return flaeche.toDataURL('image/png');
}

/** A title style alone: where it stands in its frame, and without the highlight of spoken words. */
export function textToPngKasten(
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  faktor = 1,
): Ausschnittbild {
  return ausschnittPng(breite, hoehe, faktor, (stift) => drawText(stift, stil, breite, hoehe));
}
