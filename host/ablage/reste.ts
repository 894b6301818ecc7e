import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';

const TAG_MS = 24 * 3_600_000;

/**
 * Removes what a run no longer needs. Where another program still looks into it, that fails no result: the next sweep
 * takes it.
 */
export const wegraeumen = (pfad: string): Promise<void> =>
  rm(pfad, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});

/**
 * Removes from a folder what killed runs have left there: all that `betrifft` names and nobody has touched for so long.
 * What can't be removed now stays for the next time.
 */
export async function resteEntfernen(
  ordner: string,
  betrifft: (name: string) => boolean,
  unberuehrtMs = TAG_MS,
): Promise<void> {
  for (const name of (await readdir(ordner).catch(() => [])).filter(betrifft)) {
    const rest = join(ordner, name);
    const stand = await stat(rest).catch(() => null);
    if (stand && Date.now() - stand.mtimeMs > unberuehrtMs) await wegraeumen(rest);
  }
}
