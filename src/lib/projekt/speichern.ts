import { sequenzSichern } from '../zeitachse/sequenzen.ts';
import type { Bereichsansichten, Projekt } from './typen.ts';

/** The record that goes into the project file: every timeline up to date, and the work areas' views. */
export function zumSpeichern(projekt: Projekt, bereichStand: Bereichsansichten = {}): Projekt {
  const gesichert = sequenzSichern(projekt);
  return Object.keys(bereichStand).length ? { ...gesichert, bereichStand } : gesichert;
}
