import type { Fuellstelle } from '../lib/sprache/fuellstellen.ts';
import type { Pausenbefund, Pausenwahl } from '../lib/sprache/pausen.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';
import { type Rechenwunsch, rechnenLassen } from './rechnenlassen.ts';
import type { Fuellwahl, Wortanalyse, Zeilenwahl } from './spracherkennung.ts';
import type { Dateistelle } from './ton.ts';

/** Subtitle cues of a range, in seconds of the file. */
export const erkenneSprache = (
  stelle: Dateistelle,
  opt: Zeilenwahl = {},
  wunsch?: Rechenwunsch,
): Promise<Sprachzeile[]> => rechnenLassen('sprache', { ...stelle, opt }, wunsch);

/** Every word of a range with its time. */
export async function worteErkennen(
  stelle: Dateistelle,
  opt: Fuellwahl = {},
  wunsch?: Rechenwunsch,
): Promise<Sprachzeile[]> {
  const { woerter } = await rechnenLassen<Wortanalyse>('wortanalyse', { ...stelle, opt }, wunsch);
  return woerter;
}

/** Filler words and held sounds of a range. */
export const fuellwoerterFinden = (
  stelle: Dateistelle,
  opt: Fuellwahl = {},
  wunsch?: Rechenwunsch,
): Promise<Fuellstelle[]> => rechnenLassen('fuellwoerter', { ...stelle, opt }, wunsch);

/** Where nobody speaks in a range, by its loudness, and around the words that are known by then. */
export const pausenImClip = (
  stelle: Dateistelle,
  opt: Partial<Pausenwahl> = {},
  wunsch?: Rechenwunsch,
): Promise<Pausenbefund> => rechnenLassen('pausen', { ...stelle, opt }, wunsch);
