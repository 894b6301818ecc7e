import { mkdir, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { cacheDir } from '../medien/cache.ts';

/** Everything that the page draws for an export request lies in one folder, which goes when its export has ended. */

const ANFANG = 'export-';

/** Path of the folder with a name that `beilagenAnlegen` gave. */
export const beilagenOrdner = (name: string): string => join(cacheDir(), name);

/** Makes the folder for a new request and gives its name. */
export async function beilagenAnlegen(): Promise<string> {
  const name = `${ANFANG}${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}`;
  await mkdir(beilagenOrdner(name), { recursive: true });
  return name;
}

/** Removes the folder of a request that has ended. */
export async function beilagenEntfernen(name: string): Promise<void> {
  if (name.startsWith(ANFANG)) await rm(beilagenOrdner(name), { recursive: true, force: true });
}

/** Removes what requests have left that a crash ended; for the start of the program, before any new one. */
export async function alteBeilagenEntfernen(): Promise<void> {
  const namen = await readdir(cacheDir()).catch(() => []);
  await Promise.all(namen.map(beilagenEntfernen));
}
