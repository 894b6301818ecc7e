import type { Wunsch } from '../lib/arbeit.ts';
import type { Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Bildnoten } from '../lib/rechnen/tabelle.ts';
import { rechnenLassen } from './rechnenlassen.ts';

/** What looks at pictures, as the model hub names it. */
export const BILD_MODELL = 'Xenova/clip-vit-base-patch32' satisfies Modellkennung;

/**
 * How well each picture fits each question: a row of scores for each picture. Pictures are data URLs; the model
 * understands English questions best, such as "a person talking to the camera".
 */
export const bildInhaltJeBild = async (
  bilder: readonly string[],
  fragen: readonly string[],
  wunsch?: Wunsch,
): Promise<Bildnoten[]> =>
  bilder.length === 0 || fragen.length === 0
    ? []
    : rechnenLassen('bildinhalt', { bilder, fragen, jeBild: true }, wunsch);

/** The same for pictures that belong together, such as those of one shot: for each question its best score. */
export const bildInhalt = async (
  bilder: readonly string[],
  fragen: readonly string[],
  wunsch?: Wunsch,
): Promise<Bildnoten> =>
  bilder.length === 0 || fragen.length === 0
    ? []
    : rechnenLassen('bildinhalt', { bilder, fragen, jeBild: false }, wunsch);
