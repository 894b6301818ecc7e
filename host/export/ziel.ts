import type { Stats } from 'node:fs';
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

/** Fails when a working folder has gone: a drive can leave an empty folder in its place. */
export async function ordnerPruefen(ordner: string): Promise<void> {
  if (await nachsehen(ordner)) return;
  const ort = basename(dirname(ordner));
  throw new Error(
    `Der angefangene Film liegt nicht mehr in „${ort}". Ist das ein Laufwerk, dann schließ es wieder an und exportiere noch einmal.`,
  );
}

/** The dates of one file may differ by so much: some drives only keep whole seconds of them, and even ones. */
const DATUM_MS = 2000;
/** What this program has laid down itself, by its path. The next export to the same place was ordered with that in mind. */
const eigene = new Map<string, Stats | null>();

/** What lies at the place of a film when that is ordered; what comes there later the film doesn't replace. */
export const vorgaenger = ({ output }: ExportNutzlast): Promise<Stats | null> =>
  nachsehen(output.path).catch(() => null);

/** Not by the file's number, which network folders may give anew. */
const dieselbe = (a: Stats, b: Stats | null | undefined) =>
  a.size === b?.size && Math.abs(a.mtimeMs - b.mtimeMs) <= DATUM_MS;

/**
 * Lays the finished film at its place and tells where it is now. A file that has come there meanwhile stays, and so does
 * one that a player has open, where the system doesn't let go of it: then the film gets a name beside it.
 */
export async function hinlegen(film: string, ziel: string, vorher: Stats | null): Promise<string> {
  const { dir, name, ext } = parse(ziel);
  const da = await nachsehen(ziel);
  let ort =
    !da || dieselbe(da, vorher) || dieselbe(da, eigene.get(ziel)) ? ziel : await freierName(dir, name, ext);
  await umbenennen(film, ort).catch(async (fehler) => {
    if (!['EBUSY', 'EPERM', 'EACCES'].includes(fehlercode(fehler) ?? '')) throw fehler;
    ort = await freierName(dir, name, ext);
    await umbenennen(film, ort);
  });
  eigene.set(ort, await nachsehen(ort).catch(() => null));
  return ort;
}
