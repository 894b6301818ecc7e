import { resolve } from 'node:path';

/**
 * Update files that the host found, downloaded or got from its own dialog since the start. Nothing else is ever
 * applied: a path alone that a window sends would let it start any program.
 */
const freigegeben = new Set<string>();

/** Lets the window have this file applied. */
export const updateFreigeben = (pfad: string): void => void freigegeben.add(resolve(pfad));

/** The path, when it may be applied; fails with a sentence otherwise. */
export function freigegebenesUpdate(pfad: string): string {
  const datei = resolve(pfad);
  if (!freigegeben.has(datei)) throw new Error('Wähle diese Datei zuerst mit „Datei wählen…" aus.');
  return datei;
}
