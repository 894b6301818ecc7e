import { createHash } from 'node:crypto';
import { lstatSync, mkdirSync, mkdtempSync, statSync } from 'node:fs';
import { utimes } from 'node:fs/promises';
import { homedir, tmpdir } from 'node:os';
import { basename, dirname, join, parse } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { resteEntfernen, wegraeumen, werkordner } from '../ablage/reste.ts';
import { dateistand } from '../dateien/nachsehen.ts';

/** Smallest sizes in bytes below which a computed file counts as broken. */
export const MINDESTENS = { bild: 200, ton: 256, video: 20_000 } as const;

/** Whether a folder is really one, belongs to this user and is closed to all others, who could read or plant files. */
function istNurMeiner(ordner: string): boolean {
  const stand = lstatSync(ordner);
  const ich = process.getuid?.();
  return stand.isDirectory() && (ich === undefined || (stand.uid === ich && (stand.mode & 0o077) === 0));
}

/**
 * Where the system keeps what can be made anew. Its folder for temporary files is memory on many computers, and films
 * would soon fill it.
 */
function cacheOrt(): string {
  const { XDG_CACHE_HOME, LOCALAPPDATA } = process.env;
  if (XDG_CACHE_HOME) return XDG_CACHE_HOME;
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Caches');
  if (process.platform === 'win32') return LOCALAPPDATA || join(homedir(), 'AppData', 'Local');
  return join(homedir(), '.cache');
}

const NAME = 'velmo-cache';

/** Folders made because the usual names were taken by others; one for each place where temporary files go. */
const ausweichorte = new Map<string, string>();

/**
 * The cache folder, made when it is missing. Where the user has no place of his own, temporary files do, and users who
 * share one have a folder each.
 */
export function cacheDir(): string {
  const temp = tmpdir();
  for (const ort of [cacheOrt(), temp])
    for (const name of [NAME, `${NAME}-${process.getuid?.() ?? ''}`]) {
      const ordner = join(ort, name);
      try {
        mkdirSync(ordner, { recursive: true, mode: 0o700 });
        if (istNurMeiner(ordner)) return ordner;
      } catch {
        // A file or a broken link has the name, or nothing can be written there.
      }
    }
  const eigener = ausweichorte.get(temp) ?? mkdtempSync(join(temp, `${NAME}-`));
  ausweichorte.set(temp, eigener);
  return eigener;
}

const LAUF = 'lauf-';

/** Makes a folder for what a run needs until it ends; it has to remove it. */
export const laufordner = (): Promise<string> => werkordner(cacheDir(), LAUF);

/** Removes the folders and half files of killed runs, and the cache that earlier versions kept among the temporary files. */
export async function cacheResteEntfernen(): Promise<void> {
  const hier = cacheDir();
  await resteEntfernen(hier, (name) => name.startsWith(LAUF) || istHalb(name));
  if (dirname(hier) !== tmpdir()) await resteEntfernen(tmpdir(), (name) => name === NAME);
}

/** Name part for a result computed from a file; another size or modification time gives another one. Fails without the file. */
export async function schluessel(datei: string, zusatz = ''): Promise<string> {
  const { size, mtimeMs } = await dateistand(datei);
  return createHash('md5')
    .update(`${datei}|${size}:${Math.round(mtimeMs)}|${zusatz}`)
    .digest('hex');
}

/** How the names of working copies begin; the number is that of their form. */
export const ARBEITSKOPIE = 'px6_';

export const istArbeitskopie = (pfad: string): boolean => basename(pfad).startsWith(ARBEITSKOPIE);

/** Whether a computed file is there and big enough to be whole. */
export function brauchbar(pfad: string, mindestens = 1024): boolean {
  try {
    const stand = statSync(pfad);
    return stand.isFile() && stand.size >= mindestens;
  } catch {
    return false;
  }
}

const HALB = '.teil';

/** Name under which a file is written until it is complete. */
function teilname(ziel: string): string {
  const { dir, name, ext } = parse(ziel);
  return join(dir, name + HALB + ext);
}

/** Whether a file is still being written, or was when the program was killed. */
export const istHalb = (pfad: string): boolean => parse(pfad).name.endsWith(HALB);

/** Whether a whole computed file is there; it then counts as used just now. */
export async function vorhanden(ziel: string, mindestens: number): Promise<boolean> {
  if (!brauchbar(ziel, mindestens)) return false;
  // Many systems don't keep access times, and the trim goes by the last use.
  const jetzt = new Date();
  await utimes(ziel, jetzt, jetzt).catch(() => {});
  return true;
}

const imBau = new Map<string, Promise<string>>();

/** Equal names share one run, so that no two ever write the same file. */
function einmal(ziel: string, bauen: () => Promise<string>): Promise<string> {
  const laeuft = imBau.get(ziel);
  if (laeuft) return laeuft;
  const bau = bauen().finally(() => imBau.delete(ziel));
  imBau.set(ziel, bau);
  return bau;
}

/** Waits until no file is being computed any more. */
export async function bautenAbwarten(): Promise<void> {
  await Promise.allSettled(imBau.values());
}

/**
 * Path of a computed file, made by `schreiben` when none of at least `mindestens` bytes exists. The
 * final name appears only once the file is complete.
 */
export function ganzeDatei(
  ziel: string,
  mindestens: number,
  schreiben: (teil: string) => Promise<unknown>,
  leer = 'Die berechnete Datei ist leer geblieben.',
  neuMindestens = mindestens,
): Promise<string> {
  return einmal(ziel, async () => {
    if (await vorhanden(ziel, mindestens)) return ziel;
    const teil = teilname(ziel);
    try {
      await schreiben(teil);
      if (!brauchbar(teil, neuMindestens)) throw new Error(leer);
      await umbenennen(teil, ziel);
      return ziel;
    } catch (fehler) {
      await wegraeumen(teil);
      throw fehler;
    }
  });
}
