import { Abgebrochen, istAbbruch } from '../lib/abbruch.ts';
import type { Fortschritt, Wunsch } from '../lib/arbeit.ts';
import { bereicheOhne } from '../lib/medien/stuecke.ts';
import type { Dateistelle } from '../lib/rechnen/tabelle.ts';
import type { Sekunden } from '../lib/sekunden.ts';
import { fuerSkript, type Skriptwunsch } from '../lib/skriptwunsch.ts';
import { type Fuellstelle, fuellStellenBerechnen } from '../lib/sprache/fuellstellen.ts';
import type { Fuellwahl, Hoerwahl, Zeilenwahl } from '../lib/sprache/hoeren.ts';
import { lautKandidaten } from '../lib/sprache/laute.ts';
import type { Pausenbefund, Pausenwahl } from '../lib/sprache/pausen.ts';
import { anSpracheAnlegen, sprachBereiche } from '../lib/sprache/stimme.ts';
import { ohneWiederholung, type Sprachzeile, zusammenfassen } from '../lib/sprache/zeilen.ts';
import { rechnenLassen } from './rechnenlassen.ts';

/**
 * What is said in a range of a file, and where nobody speaks. The range's seconds, and those of each result, are the
 * file's. What was heard once stays known, so that a second question about it costs little.
 */

/** Subtitle cues of a range. */
export const erkenneSprache = (
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  opt?: Zeilenwahl,
  wunsch?: Wunsch,
): Promise<Sprachzeile[]> => rechnenLassen('sprache', { datei, von, bis, opt }, wunsch);

/** The same for the pieces of a cut recording, as if they were one; its times count from the start of the first. */
export async function stueckeErkennen(
  [erstes, ...danach]: readonly Dateistelle[],
  opt?: Zeilenwahl,
  wunsch?: Wunsch,
): Promise<Sprachzeile<'abschnitt'>[]> {
  if (!erstes) return [];
  const zeilen = await rechnenLassen('sprache', { ...erstes, danach, opt }, wunsch);
  return zeilen.map((zeile) => ({ ...zeile, von: zeile.von - erstes.von, bis: zeile.bis - erstes.von }));
}

/** Every word of a range with its time. */
export const worteErkennen = async (
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  opt?: Hoerwahl,
  wunsch?: Wunsch,
): Promise<Sprachzeile[]> => (await rechnenLassen('wortanalyse', { datei, von, bis, opt }, wunsch)).woerter;

/** Filler words and held sounds of a range. */
export const fuellwoerterFinden = (
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  opt?: Fuellwahl,
  wunsch?: Wunsch,
): Promise<Fuellstelle[]> => rechnenLassen('fuellwoerter', { datei, von, bis, opt }, wunsch);

/** Where nobody speaks in a range, by its loudness, and around the words that are known by then. */
export const pausenImClip = (
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  opt?: Partial<Pausenwahl>,
  wunsch?: Wunsch,
): Promise<Pausenbefund> => rechnenLassen('pausen', { datei, von, bis, opt }, wunsch);

/** Scripts put what they bring to the work among the options. */
const mitSkriptwunsch =
  <O extends object, T>(
    hoeren: (datei: string, von: number, bis: number, opt?: O, wunsch?: Wunsch) => Promise<T>,
  ) =>
  (datei: string, von: number, bis: number, opt?: O & Skriptwunsch<Fortschritt>, wunsch?: Wunsch) => {
    const { melde, abbruch, ...wahl } = { ...opt };
    return fuerSkript({ melde, abbruch }, (seiner) =>
      hoeren(datei, von, bis, wahl as O, { ...seiner, ...wunsch }),
    );
  };

const gehoert = {
  erkenneSprache: mitSkriptwunsch(erkenneSprache),
  worteErkennen: mitSkriptwunsch(worteErkennen),
  fuellwoerterFinden: mitSkriptwunsch(fuellwoerterFinden),
};

/** All that can be done with speech, for scripts outside the editor. */
export const sprachModul = {
  ...gehoert,
  // Wherever it is computed, the answer is the same.
  erkenneSpracheLokal: gehoert.erkenneSprache,
  worteErkennenLokal: gehoert.worteErkennen,
  fuellwoerterFindenLokal: gehoert.fuellwoerterFinden,
  pausenImClip: mitSkriptwunsch(pausenImClip),
  // This window never loads a recogniser itself.
  modellBereit: () => false,
  gerechnetAuf: () => null,
  SpracheAbgebrochen: Abgebrochen,
  fuellStellenBerechnen,
  lautKandidaten,
  sprachBereiche,
  anSpracheAnlegen,
  ohneWiederholung,
  zusammenfassen,
  bereicheOhne,
  istAbbruch,
};
