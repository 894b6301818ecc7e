import { randomInt } from 'node:crypto';
import { constants, type Stats } from 'node:fs';
import { access, link, open, readlink, realpath, rm, stat, truncate } from 'node:fs/promises';
import { basename, dirname, join, resolve } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { gekuerzt } from '../../src/lib/medien/dateiname.ts';
import { fehlercode } from './fehlertext.ts';
import { kopieren } from './kopieren.ts';
import { resteEntfernen } from './reste.ts';

/** A temporary file older than this belongs to no running write. */
const RESTE_MS = 10 * 60_000;

/** Bytes of a name that stay in that of its temporary file; the whole must fit into 255. */
const NAMENSANFANG = 200;

const RECHTE = 0o777;
const SCHREIBRECHTE = 0o222;
const EIGNER_SCHREIBT = 0o200;

/** Behind the name of a file, that of its backup copy, and of an earlier one. */
const SICHERUNG = '.sicherung';
const VORIGE = `.vorige${SICHERUNG}`;
/** So long the earlier one stays: who notices a mishap the next day may have opened his project often by then. */
const TAG_MS = 24 * 3_600_000;

interface Schreibwahl {
  /** Nobody but the user may read the file, from its first byte on. */
  vertraulich?: boolean;
  /**
   * Asked when the new file is whole, however long the writing took: whether the previous version stays beside it. It
   * stays in its place where this fails.
   */
  vorTausch?: () => Promise<boolean>;
}

/** What others may do with a file. */
type Zugang = Pick<Stats, 'mode'> & Partial<Pick<Stats, 'gid'>>;

const NUR_EIGNER: Zugang = { mode: 0o600 };

/**
 * Replaces a file in one step: at any moment either the old or the new complete file is there. It keeps its place
 * behind a link, its rights and its group, and a protected one is not replaced. Gives the state of the file that was
 * written, also when somebody else has replaced it by now.
 */
export async function sicherSchreiben(
  pfad: string,
  inhalt: string | Buffer,
  { vertraulich = false, vorTausch }: Schreibwahl = {},
): Promise<Stats> {
  const ziel = await hinterLinks(pfad);
  const bisher = await bisherigerZugang(ziel);
  const neu = nebendatei(ziel);
  let stand: Stats;
  try {
    stand = await ausschreiben(neu, inhalt, vertraulich ? NUR_EIGNER : bisher, vertraulich);
    if (await vorTausch?.()) {
      await sichern(ziel).catch(() => {});
      // Two who save at the same moment must not miss each other.
      await vorTausch?.();
    }
    await umbenennen(neu, ziel);
  } catch (fehler) {
    await rm(neu, { force: true }).catch(() => {});
    throw fehler;
  }
  await ordnerSichern(dirname(ziel));
  return stand;
}

/**
 * Writes on from a place in a file, or begins it with 0; nothing of what stood behind that stays. On the disk when this
 * ends. After a failure the next try can go on from the same place.
 */
export async function weiterschreiben(pfad: string, ab: number, text: string): Promise<void> {
  if (ab) await truncate(pfad, ab);
  const datei = await open(pfad, ab ? 'a' : 'w', NUR_EIGNER.mode);
  try {
    await datei.writeFile(text);
    await datei.datasync();
  } finally {
    await datei.close();
  }
  if (!ab) await ordnerSichern(dirname(pfad));
}

/**
 * Writes a file that must not exist yet; it appears complete or not at all. Whoever shares the file `vorbild` shares this
 * one, too.
 */
export async function neuSchreiben(ziel: string, text: string | Buffer, vorbild?: string): Promise<void> {
  const neu = nebendatei(ziel);
  const wie = vorbild ? await stat(vorbild).catch(() => null) : null;
  try {
    await ausschreiben(neu, text, wie && { gid: wie.gid, mode: (wie.mode & RECHTE) | EIGNER_SCHREIBT });
    // A rename would silently replace what another program has put there meanwhile.
    await link(neu, ziel).catch(async (fehler: NodeJS.ErrnoException) => {
      if (fehler.code === 'EEXIST') throw fehler;
      await kopieren(neu, ziel, { neu: true });
    });
  } finally {
    await rm(neu, { force: true }).catch(() => {});
  }
  await ordnerSichern(dirname(ziel));
}

async function ausschreiben(
  pfad: string,
  inhalt: string | Buffer,
  zugang: Zugang | null = null,
  vertraulich = false,
): Promise<Stats> {
  const datei = await open(pfad, 'wx', zugang?.mode);
  try {
    // A new file has its writer's own group, in which a colleague may not be.
    if (zugang?.gid !== undefined) await datei.chown(-1, zugang.gid).catch(() => {});
    // The system takes some rights away from a new file. Network folders have rights of their own and refuse.
    if (zugang)
      await datei.chmod(zugang.mode).catch((fehler) => {
        if (vertraulich) throw fehler;
      });
    await datei.writeFile(inhalt, 'utf8');
    await datei.sync();
    return await datei.stat();
  } finally {
    await datei.close();
  }
}

/** Where a path really leads; the drive behind a link may be gone for now. */
async function hinterLinks(pfad: string): Promise<string> {
  try {
    return await realpath(pfad);
  } catch (fehler) {
    if (fehlercode(fehler) !== 'ENOENT') throw fehler;
    const ziel = await readlink(pfad).catch(() => null);
    return ziel === null ? pfad : hinterLinks(resolve(dirname(pfad), ziel));
  }
}

/** The rights and the group of a file that is to be replaced, null for a new one. */
async function bisherigerZugang(pfad: string): Promise<Zugang | null> {
  const stand = await stat(pfad).catch(() => null);
  if (!stand) return null;
  // The system's administrator may write everywhere; the mark on the file counts for him too.
  const gesperrt =
    !(stand.mode & SCHREIBRECHTE) ||
    (await access(pfad, constants.W_OK).then(
      () => false,
      () => true,
    ));
  if (gesperrt) throw new Error(`Die Datei „${basename(pfad)}" ist schreibgeschützt.`);
  return { mode: stand.mode & RECHTE, gid: stand.gid };
}

/**
 * Hidden name in the same folder, so that the last step is a rename on one drive. No other write has it, and neither has
 * one that was broken off: after a power cut the numbers of processes begin anew.
 */
const nebendatei = (ziel: string): string =>
  join(dirname(ziel), `${nebenname(ziel)}${randomInt(2 ** 47)}.teil`);

const nebenname = (ziel: string) => `.${gekuerzt(basename(ziel), NAMENSANFANG)}.`;

/** Removes what a killed program left of earlier writes to this file. */
export function schreibresteEntfernen(ziel: string): Promise<void> {
  const anfang = nebenname(ziel);
  const istRest = (name: string) =>
    name.startsWith(anfang) && /^(sicherung\.)?[\d-]+\.teil$/.test(name.slice(anfang.length));
  return resteEntfernen(dirname(ziel), istRest, RESTE_MS);
}

/** Keeps the present version as the backup copy. A hard link costs nothing and can't be half done. */
async function sichern(ziel: string): Promise<void> {
  const kopie = nebendatei(ziel + SICHERUNG);
  await link(ziel, kopie).catch((fehler: NodeJS.ErrnoException) => {
    if (fehler.code === 'ENOENT') throw fehler;
    return kopieren(ziel, kopie);
  });
  const [bisher, vorige] = await Promise.all(
    [SICHERUNG, VORIGE].map((endung) => stat(ziel + endung).catch(() => null)),
  );
  if (bisher && !(vorige && Math.abs(bisher.mtimeMs - vorige.mtimeMs) < TAG_MS))
    await umbenennen(ziel + SICHERUNG, ziel + VORIGE);
  await umbenennen(kopie, ziel + SICHERUNG);
  // Renaming a link onto another link of the same file leaves both names.
  await rm(kopie, { force: true });
}

/** Makes the rename itself last through a power cut, where the system allows it. */
async function ordnerSichern(ordner: string): Promise<void> {
  const griff = await open(ordner, 'r').catch(() => null);
  await griff?.sync().catch(() => {});
  await griff?.close();
}
