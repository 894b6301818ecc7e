import { constants } from 'node:fs';
import { copyFile, link, open, readdir, rename, rm, stat } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';

/** A temporary file older than this belongs to no running write. */
const RESTE_MS = 10 * 60_000;

/**
 * Replaces a file in one step: at any moment either the old or the new complete file is there.
 * With `sicherung` the previous version stays beside it.
 */
export async function sicherSchreiben(ziel: string, text: string, { sicherung = false } = {}): Promise<void> {
  const neu = nebendatei(ziel);
  try {
    const datei = await open(neu, 'w');
    try {
      await datei.writeFile(text, 'utf8');
      await datei.sync();
    } finally {
      await datei.close();
    }
    if (sicherung) await sichern(ziel).catch(() => {});
    await rename(neu, ziel);
  } catch (fehler) {
    await rm(neu, { force: true }).catch(() => {});
    throw fehler;
  }
  await ordnerSichern(dirname(ziel));
}

/** Writes a file that must not exist yet; it appears complete or not at all. */
export async function neuSchreiben(ziel: string, text: string): Promise<void> {
  const neu = nebendatei(ziel);
  try {
    await sicherSchreiben(neu, text);
    // A rename would silently replace what another program has put there meanwhile.
    await link(neu, ziel).catch(async (fehler: NodeJS.ErrnoException) => {
      if (fehler.code === 'EEXIST') throw fehler;
      await copyFile(neu, ziel, constants.COPYFILE_EXCL);
    });
  } finally {
    await rm(neu, { force: true }).catch(() => {});
  }
}

/** Hidden name in the same folder, so that the last step is a rename on one drive. */
function nebendatei(ziel: string): string {
  return join(dirname(ziel), `.${basename(ziel)}.${process.pid}.teil`);
}

/** Removes what a killed program left of earlier writes to this file. */
export async function resteEntfernen(ziel: string): Promise<void> {
  const anfang = `.${basename(ziel)}.`;
  for (const name of await readdir(dirname(ziel)).catch(() => [])) {
    if (!name.startsWith(anfang) || !/^(sicherung\.)?\d+\.teil$/.test(name.slice(anfang.length))) continue;
    const rest = join(dirname(ziel), name);
    const stand = await stat(rest).catch(() => null);
    if (stand && Date.now() - stand.mtimeMs > RESTE_MS) await rm(rest, { force: true }).catch(() => {});
  }
}

/** Keeps the present version as the backup copy. A hard link costs nothing and can't be half done. */
async function sichern(ziel: string): Promise<void> {
  const kopie = nebendatei(`${ziel}.sicherung`);
  await link(ziel, kopie).catch((fehler: NodeJS.ErrnoException) => {
    if (fehler.code === 'ENOENT') throw fehler;
    return copyFile(ziel, kopie);
  });
  await rename(kopie, `${ziel}.sicherung`);
  // Renaming a link onto another link of the same file leaves both names.
  await rm(kopie, { force: true });
}

/** Makes the rename itself last through a power cut, where the system allows it. */
async function ordnerSichern(ordner: string): Promise<void> {
  const griff = await open(ordner, 'r').catch(() => null);
  await griff?.sync().catch(() => {});
  await griff?.close();
}
