import { createHash, randomUUID } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { mkdir, mkdtemp, readdir, rm, stat } from 'node:fs/promises';
import { hostname } from 'node:os';
import { basename, join } from 'node:path';

const TAG_MS = 24 * 3_600_000;

const kurz = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 8);

/** This computer in the name of a folder: one on a shared drive may belong to a program that runs elsewhere. */
let rechner = kurz(hostname());

/**
 * Tells this computer from others of the same name, by a mark in the program's own folder. Before that is called, no folder
 * may be made or swept.
 */
export function rechnerMerken(daten: string): void {
  const datei = join(daten, 'rechnerkennung');
  try {
    writeFileSync(datei, randomUUID(), { flag: 'wx' });
  } catch {
    // It has been there since the first start.
  }
  try {
    rechner = kurz(hostname() + readFileSync(datei, 'utf8'));
  } catch {
    // Without a folder of its own the program knows the name alone.
  }
}

/** Names of the folders in which this process still works. */
const inArbeit = new Set<string>();

/**
 * Makes a folder for some work of this process, beginning with `anfang`, until `wegraeumen` takes it. Its name carries the
 * process, so that `resteEntfernen` knows at once what a killed one has left.
 */
export async function werkordner(ort: string, anfang: string): Promise<string> {
  const name = `${anfang}${rechner}-${process.pid}-${randomUUID().slice(0, 8)}`;
  // Known before it is there: a sweep may come at any moment.
  inArbeit.add(name);
  const ordner = join(ort, name);
  await mkdir(ordner, { mode: 0o700 }).catch((fehler) => {
    inArbeit.delete(name);
    throw fehler;
  });
  return ordner;
}

const BESITZER = /-([0-9a-f]{8})-(\d+)-[^-]+$/;

/** Whether a name belongs to work of this computer that has ended; null for what is not of this computer. */
function istVerwaist(name: string): boolean | null {
  const [, wo, pid] = BESITZER.exec(name) ?? [];
  if (wo !== rechner) return null;
  // What lay on a drive that was pulled out comes back with it.
  if (Number(pid) === process.pid) return !inArbeit.has(name);
  try {
    process.kill(Number(pid), 0);
    return false;
  } catch (fehler) {
    return (fehler as NodeJS.ErrnoException).code === 'ESRCH';
  }
}

/**
 * Removes what a run no longer needs. Where another program still looks into it, that fails no result: the next sweep
 * takes it.
 */
export async function wegraeumen(pfad: string): Promise<void> {
  await rm(pfad, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});
  inArbeit.delete(basename(pfad));
}

/** The time by the clock that dates the files of a folder: a shared drive has its own, and ours may be wrong. */
async function uhrzeit(ordner: string): Promise<number> {
  const probe = await mkdtemp(join(ordner, '.velmo-uhr-')).catch(() => null);
  const stand = probe ? await stat(probe).catch(() => null) : null;
  if (probe) await rm(probe, { recursive: true, force: true }).catch(() => {});
  return stand?.mtimeMs ?? Date.now();
}

/**
 * Paths of what runs have left in a folder: of all that `betrifft` names what belongs to work that has ended, or was
 * touched by nobody for so long.
 */
export async function resteFinden(
  ordner: string,
  betrifft: (name: string) => boolean,
  unberuehrtMs = TAG_MS,
): Promise<string[]> {
  let jetzt: number | undefined;
  const istAlt = async (rest: string): Promise<boolean> => {
    const stand = await stat(rest).catch(() => null);
    if (!stand) return false;
    jetzt ??= await uhrzeit(ordner);
    // A date in the future comes from a clock that was wrong.
    return Math.abs(jetzt - stand.mtimeMs) > unberuehrtMs;
  };
  const reste: string[] = [];
  for (const name of (await readdir(ordner).catch(() => [])).filter(betrifft)) {
    const rest = join(ordner, name);
    const verwaist = istVerwaist(name);
    // While its process runs, no date makes it a remainder: the clock may have been set right meanwhile.
    if (verwaist ?? (await istAlt(rest))) reste.push(rest);
  }
  return reste;
}

/** Removes what `resteFinden` finds. What can't be removed now stays for the next time. */
export async function resteEntfernen(...wo: Parameters<typeof resteFinden>): Promise<void> {
  for (const rest of await resteFinden(...wo)) await wegraeumen(rest);
}
