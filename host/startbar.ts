import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Whether there is a program that we may start. */
export function startbar(pfad: string): boolean {
  try {
    accessSync(pfad, constants.X_OK);
    return statSync(pfad).isFile();
  } catch {
    return false;
  }
}

/** Where a program of this name may lie. */
export const imPfad = (name: string, umgebung = process.env): string[] =>
  (umgebung.PATH ?? '').split(delimiter).flatMap((ort) => (ort ? [join(ort, name)] : []));
