import { type Rechenwunsch, rechnenLassen } from './rechnenlassen.ts';

/** What looks at pictures, as the model hub names it. */
export const BILD_MODELL = 'Xenova/clip-vit-base-patch32';

/** From 0 to 1 for each question, in their order. */
export type Bildnoten = number[];

/**
 * How well each picture fits each question: a row of scores for each picture. Pictures are data URLs; the model
 * understands English questions best, such as "a person talking to the camera".
 */
export const bildInhaltJeBild = async (
  bilder: readonly string[],
  fragen: readonly string[],
  wunsch?: Rechenwunsch,
): Promise<Bildnoten[]> =>
  bilder.length === 0 || fragen.length === 0
    ? []
    : rechnenLassen('bildinhalt', { bilder, fragen, jeBild: true }, wunsch);
