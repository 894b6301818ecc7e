import { createHash } from 'node:crypto';
import { lstatSync, mkdirSync, mkdtempSync, statSync } from 'node:fs';
import { mkdir, utimes } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, parse } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { wegraeumen } from '../ablage/reste.ts';
import { dateistand } from '../dateien/nachsehen.ts';

/** Smallest sizes in bytes below which a computed file counts as broken. */
export const MINDESTENS = { bild: 200, ton: 256, video: 20_000 } as const;

/** Whether a folder is really one, belongs to this user and is closed to all others, who could read or plant files. */
function istNurMeiner(ordner: string): boolean {
  const stand = lstatSync(ordner);
  const ich = process.getuid?.();
  return stand.isDirectory() && (ich === undefined || (stand.uid === ich && (stand.mode & 0o077) === 0));
}

/** Folders made because the usual names were taken by others; one for each place where temporary files go. */
const ausweichorte = new Map<string, string>();

/** The cache folder, made when it is missing. Users who share a temporary folder have one each. */
export function cacheDir(): string {
  const ort = tmpdir();
  for (const name of ['velmo-cache', `velmo-cache-${process.getuid?.() ?? ''}`]) {
    const ordner = join(ort, name);
    try {
      mkdirSync(ordner, { recursive: true, mode: 0o700 });
      if (istNurMeiner(ordner)) return ordner;
    } catch {
      // A file or a broken link has the name.
    }
  }
  const eigener = ausweichorte.get(ort) ?? mkdtempSync(join(ort, 'velmo-cache-'));
  ausweichorte.set(ort, eigener);
  return eigener;
}

/** Name part for a result computed from a file; another size or modification time gives another one. Fails without the file. */
export async function schluessel(datei: string, zusatz = ''): Promise<string> {
  const { size, mtimeMs } = await dateistand(datei);
  return createHash('md5')
    .update(`${datei}|${size}:${Math.round(mtimeMs)}|${zusatz}`)
    .digest('hex');
}

/** Whether a computed file is there and big enough to be whole. */
export function brauchbar(pfad: string, mindestens = 1024): boolean {
  try {
    const stand = statSync(pfad);
    return stand.isFile() && stand.size >= mindestens;
  } catch {
    return false;
  }
}

/** Name under which a file is written until it is complete. */
function teilname(ziel: string): string {
  const { dir, name, ext } = parse(ziel);
  return join(dir, `${name}.teil${ext}`);
}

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

/** The same for a folder of files; it counts as whole when it holds the file `zeuge`. */
export function ganzerOrdner(
  ziel: string,
  zeuge: string,
  schreiben: (teil: string) => Promise<unknown>,
): Promise<string> {
  return einmal(ziel, async () => {
    if (brauchbar(join(ziel, zeuge), 1)) return ziel;
    const teil = `${ziel}.teil`;
    try {
      await wegraeumen(teil);
      await mkdir(teil);
      await schreiben(teil);
      await wegraeumen(ziel);
      await umbenennen(teil, ziel);
      return ziel;
    } catch (fehler) {
      await wegraeumen(teil);
      throw fehler;
    }
  });
}
