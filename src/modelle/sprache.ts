import type { Fuellstelle } from '../lib/sprache/fuellstellen.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';
import { type Rechenwunsch, rechnenLassen } from './rechnenlassen.ts';
import type { Dateistelle, Fuellwahl, Zeilenwahl } from './spracherkennung.ts';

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
  const { woerter } = await rechnenLassen<{ woerter: Sprachzeile[] }>(
    'wortanalyse',
    { ...stelle, opt },
    wunsch,
  );
  return woerter;
}

/** Filler words and held sounds of a range. */
export const fuellwoerterFinden = (
  stelle: Dateistelle,
  opt: Fuellwahl = {},
  wunsch?: Rechenwunsch,
): Promise<Fuellstelle[]> => rechnenLassen('fuellwoerter', { ...stelle, opt }, wunsch);
