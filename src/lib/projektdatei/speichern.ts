import type { Bereichsansichten, Medium, Projekt } from '../projekt/typen.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';

/** The record that goes into the project file: every timeline up to date, and the work areas' views. */
export function zumSpeichern(projekt: Projekt, bereichStand: Bereichsansichten = {}): Projekt {
  const gesichert = { ...sequenzSichern(projekt), assets: ohneVorschauen(projekt.assets) };
  return Object.keys(bereichStand).length ? { ...gesichert, bereichStand } : gesichert;
}

/**
 * Waveforms and filmstrips come back from the cache when the project is opened. In the file they were nine
 * tenths of it, and every automatic save of a long project held the editor up.
 */
function ohneVorschauen(assets: Projekt['assets']): Projekt['assets'] {
  const schlank = ({ peaks, strip, ...medium }: Medium): Medium => medium;
  return Object.fromEntries(Object.entries(assets).map(([id, medium]) => [id, schlank(medium)]));
}
