import type { TextStil } from '../../lib/projekt/stile.ts';
import { type Ausschnittbild, ausschnittPng } from '../ausschnitt.ts';
import { drawText } from './zeichnen.ts';

/** A title style alone: where it stands in its frame, and without the highlight of spoken words. */
export function textToPngKasten(
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
  faktor = 1,
): Ausschnittbild {
  return ausschnittPng(breite, hoehe, faktor, (stift) => drawText(stift, stil, breite, hoehe));
}
