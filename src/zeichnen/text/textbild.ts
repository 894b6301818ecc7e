import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Titelrahmen } from '../../lib/text/rahmen.ts';
import { type Ausschnittbild, ausschnittPng } from '../ausschnitt.ts';
import { titelZeichnen } from './titel.ts';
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

/** The title of a text clip as the monitor shows it at clip time `u`, in the pixels of an output. */
export function titelPngKasten(
  clip: Clip,
  u: number,
  { breite, hoehe, faktor }: Titelrahmen,
): Ausschnittbild {
  return ausschnittPng(breite, hoehe, faktor, (stift) => titelZeichnen(stift, clip, u, breite, hoehe));
}
