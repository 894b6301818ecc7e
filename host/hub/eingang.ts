import { isAbsolute, resolve } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { PROJEKT_ENDUNG } from '../projekte/namen.ts';

/** Checks of the values that a window sends. Each gives a value that is safe to use, or fails in German. */

export const alsText = (wert: unknown, vorgabe = ''): string => (typeof wert === 'string' ? wert : vorgabe);

export function alsZahl(wert: unknown, vorgabe = 0): number {
  const zahl = typeof wert === 'string' && wert.trim() !== '' ? Number(wert) : wert;
  return typeof zahl === 'number' && Number.isFinite(zahl) ? zahl : vorgabe;
}

export const alsListe = (wert: unknown): unknown[] => (Array.isArray(wert) ? wert : []);

/** A size or rate: positive and at most `hoechstens`; the default stands in for anything else. */
export function alsMass(wert: unknown, vorgabe: number, hoechstens: number): number {
  const zahl = alsZahl(wert);
  return zahl > 0 ? Math.min(hoechstens, zahl) : vorgabe;
}

export function alsDatensatz(wert: unknown): Record<string, unknown> {
  return istDatensatz(wert) ? wert : {};
}

/** The record of a project, or its JSON in gzip. Nothing else may ever take the place of one on the disk. */
export function alsProjekt(wert: unknown): Record<string, unknown> {
  const projekt: unknown = Buffer.isBuffer(wert) ? JSON.parse(String(gunzipSync(wert))) : wert;
  if (!istDatensatz(projekt)) throw new Error('Das ist kein Projekt von Velmo.');
  return projekt;
}

/** An absolute local path in its normal form; anything else is refused before it reaches the disk. */
export function alsPfad(wert: unknown): string {
  if (typeof wert !== 'string' || wert.includes('\0') || !isAbsolute(wert))
    throw new Error('Es wird ein vollständiger Pfad auf diesem Rechner gebraucht.');
  return resolve(wert);
}

/** The path of a project file: absolute and with the project's ending. */
export function alsProjektpfad(wert: unknown): string {
  const pfad = alsPfad(wert);
  if (!pfad.toLowerCase().endsWith(PROJEKT_ENDUNG))
    throw new Error(`Das ist keine Projektdatei von Velmo (${PROJEKT_ENDUNG}).`);
  return pfad;
}
