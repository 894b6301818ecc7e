import { istDatensatz } from '../../lib/datensatz.ts';
import type { Arbeitsbereich } from '../../lib/projekt/typen.ts';
import type { Panelmasse } from './zustand.ts';

const SCHLUESSEL = 'velmo.panel';

/** The panel layout of the last run; empty when there is none or it can't be read. */
export function panelLesen(): Panelmasse {
  try {
    const wert: unknown = JSON.parse(localStorage.getItem(SCHLUESSEL) ?? '{}');
    return istDatensatz(wert) ? (wert as Panelmasse) : {};
  } catch {
    return {};
  }
}

/** Keeps the panel layout for the next run. Without storage it lasts as long as the window. */
export function panelMerken(panel: Panelmasse) {
  try {
    localStorage.setItem(SCHLUESSEL, JSON.stringify(panel));
  } catch {}
}

/** Where a layout value stands: under the work area's own key when it has one, else under the common one. */
export function panelSchluessel(panel: Panelmasse, feld: string, bereich: Arbeitsbereich): string {
  const eigener = `${feld}:${bereich}`;
  return panel[eigener] === undefined ? feld : eigener;
}

/** A layout value as it counts in a work area. */
export const panelWert = (panel: Panelmasse, feld: string, bereich: Arbeitsbereich) =>
  panel[panelSchluessel(panel, feld, bereich)];
