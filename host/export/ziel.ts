import { access, constants, realpath } from 'node:fs/promises';
import { basename, dirname, parse } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { fehlercode, fehlertext } from '../ablage/fehlertext.ts';
import { werkordner } from '../ablage/reste.ts';
import { freierName } from '../dateien/freiername.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { ARBEITSORDNER, filmortMerken, halbeFilmeEntfernen } from './beilagen.ts';

/** Bytes that the name of a file can have on common systems. */
const LAENGSTER_NAME = 255;

const gleicheDatei = async (a: string, b: string) =>
  a === b || (await realpath(a).catch(() => a)) === (await realpath(b).catch(() => b));

/** Fails, before any work is done, when the film could not be laid at its place or would replace one of its own files. */
export async function zielPruefen({ output, assets }: ExportNutzlast): Promise<void> {
  const ziel = output.path;
  const ordner = dirname(ziel);
  if (!(await nachsehen(ordner))?.isDirectory())
    throw new Error(`Den Ordner „${basename(ordner)}" gibt es nicht mehr. Wähle einen anderen Speicherort.`);
  if (Buffer.byteLength(basename(ziel)) > LAENGSTER_NAME)
    throw new Error(fehlertext({ code: 'ENAMETOOLONG' }));
  const stand = await nachsehen(ziel);
  if (!stand) return;
  const name = `„${basename(ziel)}"`;
  if (!stand.isFile()) throw new Error(`${name} ist ein Ordner. Gib dem Film einen anderen Namen.`);
  for (const { path } of Object.values(assets))
    if (await gleicheDatei(path, ziel))
      throw new Error(`${name} kommt in deinem Projekt selbst vor. Gib dem Film einen anderen Namen.`);
  await access(ziel, constants.W_OK).catch(() => {
    throw new Error(`${name} ist schreibgeschützt. Gib dem Film einen anderen Namen.`);
  });
}

/** Makes a folder beside the target, where the film has to find room anyway. */
export async function arbeitsordner({ output, ordner }: ExportNutzlast): Promise<string> {
  const ort = dirname(output.path);
  await halbeFilmeEntfernen(ort);
  await filmortMerken(ordner, ort);
  return werkordner(ort, ARBEITSORDNER);
}

/**
 * Lays the finished film at its place and tells where it is now. Some systems don't let go of a file that a player
 * has open; then the film gets a name beside it.
 */
export async function hinlegen(film: string, ziel: string): Promise<string> {
  try {
    await umbenennen(film, ziel);
    return ziel;
  } catch (fehler) {
    if (!['EBUSY', 'EPERM', 'EACCES'].includes(fehlercode(fehler) ?? '')) throw fehler;
    const { dir, name, ext } = parse(ziel);
    const daneben = await freierName(dir, name, ext);
    await umbenennen(film, daneben);
    return daneben;
  }
}
