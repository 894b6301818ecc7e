import type { Bereichsansichten, Medium, Projekt } from '../projekt/typen.ts';
import { sequenzSichern } from '../zeitachse/sequenzen.ts';

/** The record that goes into the project file: every timeline up to date, and the work areas' views. */
export function zumSpeichern(projekt: Projekt, bereichStand: Bereichsansichten = {}): Projekt {
  const gesichert = { ...sequenzSichern(projekt), assets: ohneVorschauen(projekt.assets) };
  return Object.keys(bereichStand).length ? { ...gesichert, bereichStand } : gesichert;
}

const schlanke = new WeakMap<Medium, Medium>();

/**
 * Waveforms and pictures come back from the cache when the project is opened. In the file they were nearly all of
 * it, and every automatic save of a long project held the editor up.
 */
function ohneVorschauen(assets: Projekt['assets']): Projekt['assets'] {
  const schlank = (medium: Medium): Medium => {
    const bekannt = schlanke.get(medium);
    if (bekannt) return bekannt;
    const rest: Medium = { ...medium, thumb: null };
    delete rest.peaks;
    delete rest.strip;
    // A frozen one is written once for all saves.
    if (Object.isFrozen(medium)) schlanke.set(medium, Object.freeze(rest));
    return rest;
  };
  return Object.fromEntries(Object.entries(assets).map(([id, medium]) => [id, schlank(medium)]));
}
