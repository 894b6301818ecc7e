import { istAbbruch } from '../lib/abbruch.ts';
import { bereicheOhne } from '../lib/medien/stuecke.ts';
import { type Fuellstelle, fuellStellenBerechnen } from '../lib/sprache/fuellstellen.ts';
import { lautKandidaten } from '../lib/sprache/laute.ts';
import type { Pausenbefund, Pausenwahl } from '../lib/sprache/pausen.ts';
import { anSpracheAnlegen, sprachBereiche } from '../lib/sprache/stimme.ts';
import { ohneWiederholung, type Sprachzeile, zusammenfassen } from '../lib/sprache/zeilen.ts';
import { type Rechenwunsch, rechnenLassen } from './rechnenlassen.ts';
import type { Fuellwahl, Wortanalyse, Zeilenwahl } from './spracherkennung.ts';

/** Has a range of a file heard away from this page; its seconds, and those of the result, are the file's. */
const hoerenLassen = <T>(
  art: string,
  datei: string,
  von: number,
  bis: number,
  { melde, signal, ...opt }: Rechenwunsch,
): Promise<T> => rechnenLassen(art, { datei, von, bis, opt }, { melde, signal });

/** Subtitle cues of a range. */
export const erkenneSprache = (
  datei: string,
  von: number,
  bis: number,
  opt: Zeilenwahl & Rechenwunsch = {},
): Promise<Sprachzeile[]> => hoerenLassen('sprache', datei, von, bis, opt);

/** Every word of a range with its time. */
export const worteErkennen = async (
  datei: string,
  von: number,
  bis: number,
  opt: Fuellwahl & Rechenwunsch = {},
): Promise<Sprachzeile[]> => (await hoerenLassen<Wortanalyse>('wortanalyse', datei, von, bis, opt)).woerter;

/** Filler words and held sounds of a range. */
export const fuellwoerterFinden = (
  datei: string,
  von: number,
  bis: number,
  opt: Fuellwahl & Rechenwunsch = {},
): Promise<Fuellstelle[]> => hoerenLassen('fuellwoerter', datei, von, bis, opt);

/** Where nobody speaks in a range, by its loudness, and around the words that are known by then. */
export const pausenImClip = (
  datei: string,
  von: number,
  bis: number,
  opt: Partial<Pausenwahl> & Rechenwunsch = {},
): Promise<Pausenbefund> => hoerenLassen('pausen', datei, von, bis, opt);

/** All that can be done with speech, for scripts outside the editor. */
export const sprachModul = {
  erkenneSprache,
  worteErkennen,
  fuellwoerterFinden,
  pausenImClip,
  fuellStellenBerechnen,
  lautKandidaten,
  sprachBereiche,
  anSpracheAnlegen,
  ohneWiederholung,
  zusammenfassen,
  bereicheOhne,
  istAbbruch,
};
