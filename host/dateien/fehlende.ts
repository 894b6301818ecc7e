import type { Dirent } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { basename, dirname, isAbsolute } from 'node:path';
import { kurzNachsehen, vermutlichDa } from './nachsehen.ts';

/** From so many files on, one look at their folder is quicker than one at each. */
const VIELE = 10;

/** Names of the files in a folder; null where it doesn't tell. What a link leads to may be gone. */
async function dateienIn(ordner: string): Promise<Set<string> | null> {
  // A drive that sleeps must not hold up other file work.
  if (!(await kurzNachsehen(ordner))?.isDirectory()) return null;
  const eintraege: Dirent[] = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  return new Set(eintraege.filter((eintrag) => eintrag.isFile()).map(({ name }) => name));
}

/** When each file was last changed, as it was seen last. */
const geaendert = new Map<string, number>();

/**
 * Those of many files that have another size than they had, or were written since somebody last asked. One whose drive
 * doesn't answer soon may well be the same.
 */
export async function veraenderte(dateien: readonly { path: string; bytes: number }[]): Promise<string[]> {
  const staende = await Promise.all(dateien.map(({ path }) => kurzNachsehen(path)));
  return dateien.flatMap(({ path, bytes }, i) => {
    const stand = staende[i];
    if (!stand?.isFile()) return [];
    const zuletzt = geaendert.get(path) ?? stand.mtimeMs;
    geaendert.set(path, stand.mtimeMs);
    return stand.size !== bytes || stand.mtimeMs !== zuletzt ? [path] : [];
  });
}

/** Those of many files that aren't at their paths. A drive that doesn't answer soon may well have them. */
export async function fehlende(pfade: readonly string[]): Promise<Set<string>> {
  const jeOrdner = new Map<string, string[]>();
  for (const pfad of new Set(pfade)) {
    const ort = dirname(pfad);
    const dateien = jeOrdner.get(ort);
    if (dateien) dateien.push(pfad);
    else jeOrdner.set(ort, [pfad]);
  }
  const fort = new Set<string>();
  await Promise.all(
    [...jeOrdner].map(async ([ort, dateien]) => {
      const namen = dateien.length < VIELE ? null : await dateienIn(ort);
      // Some systems find a file under other spellings, too.
      const fragliche = dateien.filter((pfad) => !namen?.has(basename(pfad)));
      const da = await Promise.all(fragliche.map((pfad) => isAbsolute(pfad) && vermutlichDa(pfad)));
      for (const [i, pfad] of fragliche.entries()) if (!da[i]) fort.add(pfad);
    }),
  );
  return fort;
}
