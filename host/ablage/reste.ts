import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';

const TAG_MS = 24 * 3_600_000;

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
    if (stand && Date.now() - stand.mtimeMs > unberuehrtMs)
      await rm(rest, { recursive: true, force: true }).catch(() => {});
  }
}
