import { gunzipSync } from 'node:zlib';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { alsPfad } from '../eingang.ts';
import { PROJEKT_ENDUNG } from './namen.ts';

/** The record of a project, or its JSON in gzip. Nothing else may ever take the place of one on the disk. */
export function alsProjektdatensatz(wert: unknown): Record<string, unknown> {
  const projekt: unknown = Buffer.isBuffer(wert) ? JSON.parse(String(gunzipSync(wert))) : wert;
  if (!istDatensatz(projekt)) throw new Error('Das ist kein Projekt von Velmo.');
  return projekt;
}

/** The path of a project's backup copy; null for any other file. */
export function alsSicherungspfad(wert: unknown): string | null {
  const pfad = alsPfad(wert);
  return /\.velmoproj(\.\w+)?\.sicherung$/i.test(pfad) ? pfad : null;
}

/** The path of a project file: absolute and with the project's ending. */
export function alsProjektpfad(wert: unknown): string {
  const pfad = alsPfad(wert);
  if (!pfad.toLowerCase().endsWith(PROJEKT_ENDUNG))
    throw new Error(`Das ist keine Projektdatei von Velmo (${PROJEKT_ENDUNG}).`);
  return pfad;
}
