import { constants, createWriteStream } from 'node:fs';
import { copyFile, open, rm } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import { fehlercode } from './fehlertext.ts';

/** What network folders answer to the system's own way of copying, which also wants to set the copy's rights. */
const VERWEIGERT = ['EPERM', 'EACCES', 'ENOTSUP', 'ENOSYS', 'EINVAL', 'EIO'];

/** Bytes that are read at once. */
const STUECK = 1024 * 1024;

interface Kopierwahl {
  /** Fails when the target is there. */
  neu?: boolean;
  /** Ends the copy at once and leaves nothing of it; for files that may take minutes. */
  signal?: AbortSignal;
}

/** Copies a file, also where only plain reading and writing goes. */
export async function kopieren(
  von: string,
  nach: string,
  { neu = false, signal }: Kopierwahl = {},
): Promise<void> {
  // The system's own way can't be stopped.
  if (!signal)
    try {
      return await copyFile(von, nach, neu ? constants.COPYFILE_EXCL : 0);
    } catch (fehler) {
      if (!VERWEIGERT.includes(fehlercode(fehler) ?? '')) throw fehler;
    }
  // Without a source there must be no target either, not even for the moment in which both are opened.
  const quelle = await open(von, 'r');
  const ziel = createWriteStream(nach, { flags: neu ? 'wx' : 'w' });
  let angelegt = false;
  ziel.once('open', () => {
    angelegt = true;
  });
  await pipeline(quelle.createReadStream({ highWaterMark: STUECK }), ziel, { signal }).catch(
    async (grund) => {
      if (angelegt) await rm(nach, { force: true }).catch(() => {});
      throw grund;
    },
  );
}
