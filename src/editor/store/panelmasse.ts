import type { Arbeitsbereich } from '../../lib/projekt/typen.ts';
import type { Panelmasse } from './zustand.ts';

const SCHLUESSEL = 'velmo.panel';

/** The panel layout of the last run; empty when there is none or it can't be read. */
export function panelLesen(): Panelmasse {
  try {
    const wert: unknown = JSON.parse(localStorage.getItem(SCHLUESSEL) ?? '{}');
    return wert && typeof wert === 'object' && !Array.isArray(wert) ? (wert as Panelmasse) : {};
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

/** A layout value: the work area's own when it has one, else the common one. */
export function panelWert(panel: Panelmasse, feld: string, bereich: Arbeitsbereich) {
  return panel[`${feld}:${bereich}`] ?? panel[feld];
}
