import type { TextStil } from '../projekt/stile.ts';
import type { Projekteinstellungen } from '../projekt/typen.ts';
import { kurzeKante, laengenMal } from '../textvorlagen/vorlage.ts';

/** The frame in which a title is laid out, and how much larger or smaller it is then drawn. */
export interface Titelrahmen {
  breite: number;
  hoehe: number;
  /** Pixels of the output for each pixel of the frame. */
  faktor: number;
}

/**
 * The frame that the titles of a project have in an output. Sizes go with the shorter edge, so a title looks the
 * same at 1080 and 2160 lines; an output of another shape gives the frame its own proportions.
 */
export function titelRahmen(
  projekt: { width: number; height: number },
  breite: number,
  hoehe: number,
): Titelrahmen {
  const faktor = kurzeKante(breite, hoehe) / kurzeKante(projekt.width, projekt.height);
  // A pixel more or less is rounding, and must not break a line elsewhere.
  const gleich = (ausgabe: number, projektmass: number) =>
    Math.abs(ausgabe / faktor - projektmass) <= 2 / faktor;
  return gleich(breite, projekt.width) && gleich(hoehe, projekt.height)
    ? { breite: projekt.width, hoehe: projekt.height, faktor }
    : { breite: breite / faktor, hoehe: hoehe / faktor, faktor };
}

type Rahmenmass = Pick<Projekteinstellungen, 'width' | 'height'>;

/** Shorter edge of the frames for which the lengths of new titles are given. */
const UEBLICHE_KANTE = 1080;

/** By how much lengths of titles, and what can be set of them, grow with a frame of more lines. */
export const titelfaktor = ({ width, height }: Rahmenmass): number =>
  Math.max(1, kurzeKante(width, height) / UEBLICHE_KANTE);

/** The look of a new title in a frame. */
export function neuerTitelstil(stil: Readonly<TextStil>, rahmen: Rahmenmass): TextStil {
  const faktor = titelfaktor(rahmen);
  return { ...stil, ...laengenMal(stil, faktor), size: Math.round((stil.size ?? 0) * faktor) };
}
