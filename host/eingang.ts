import { isAbsolute, resolve } from 'node:path';
import { istDatensatz } from '../src/lib/datensatz.ts';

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

/** An absolute local path in its normal form; anything else is refused before it reaches the disk. */
export function alsPfad(wert: unknown): string {
  if (typeof wert !== 'string' || wert.includes('\0') || !isAbsolute(wert))
    throw new Error('Es wird ein vollständiger Pfad auf diesem Rechner gebraucht.');
  return resolve(wert);
}
