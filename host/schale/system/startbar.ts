import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Whether there is a program that we may start. */
export function startbar(pfad: string): boolean {
  try {
    accessSync(pfad, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** Where a program of this name may lie. */
export const imPfad = (name: string, umgebung: NodeJS.ProcessEnv): string[] =>
  (umgebung.PATH ?? '').split(delimiter).flatMap((ort) => (ort ? [join(ort, name)] : []));
