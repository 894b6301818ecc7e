import { jederWert } from '../datensatz.ts';
import type { Medium, Projekt } from '../projekt/typen.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';

/** The record that goes into the project file: every timeline up to date, the work area, and the views of all. */
export function zumSpeichern(
  projekt: Projekt,
  { bereich = 'schnitt', bereichStand = {} }: Pick<Projekt, 'bereich' | 'bereichStand'> = {},
): Projekt {
  const gesichert = { ...sequenzSichern(projekt), assets: ohneVorschauen(projekt.assets), bereich };
  return Object.keys(bereichStand).length ? { ...gesichert, bereichStand } : gesichert;
}

/** What a file holds of frozen records. It is written once for all saves, and the same again needs no comparison. */
const schlanke = new WeakMap<object, object>();

function einmal<T extends object>(satz: T, schlank: (satz: T) => T): T {
  const bekannt = schlanke.get(satz);
  if (bekannt) return bekannt as T;
  const neu = schlank(satz);
  if (Object.isFrozen(satz)) schlanke.set(satz, Object.freeze(neu));
  return neu;
}

/**
 * Waveforms and pictures come back from the cache when the project is opened. In the file they were nearly all of
 * it, and every automatic save of a long project held the editor up.
 */
const ohneVorschauen = (assets: Projekt['assets']): Projekt['assets'] =>
  einmal(assets, (alle) => jederWert(alle, (medium) => einmal(medium, ohneVorschau)));

function ohneVorschau(medium: Medium): Medium {
  if (medium.thumb === null && !medium.peaks && !medium.strip) return medium;
  const { peaks: _peaks, strip: _strip, ...rest } = medium;
  return { ...rest, thumb: null };
}
