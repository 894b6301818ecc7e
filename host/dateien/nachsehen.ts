import type { Stats } from 'node:fs';
import { mkdir, stat } from 'node:fs/promises';
import { basename, dirname, isAbsolute, parse } from 'node:path';
import { fehlercode } from '../ablage/fehlertext.ts';
import { Fristfehler } from '../auftraege/befristet.ts';

/** All file work of the program shares these threads; the launcher asks for more than the usual four. */
export const FAEDEN = Number(process.env.UV_THREADPOOL_SIZE) || 4;
/** Most look-ups at a time; the other threads read and save whatever happens. */
const HOECHSTENS = FAEDEN / 2;
/** Each look-up on a sleeping drive holds its thread until the drive answers. */
const JE_LAUFWERK = Math.max(1, Math.floor(FAEDEN / 8));
/** Disks that have to start turning, and drives on the network, may take this long. */
const FRIST_MS = 30_000;
/** How long a list or a save waits for a drive. */
const GEDULD_MS = 2000;

/** Where systems other than Windows put further drives. */
const LAUFWERKE = /^\/(Volumes|mnt|(run\/)?media\/[^/]+|run\/user\/\d+\/gvfs)\/[^/]+/;

/** Whether a path is the place of a whole drive, which comes and goes with it. */
export const istLaufwerk = (pfad: string): boolean => LAUFWERKE.exec(pfad)?.[0] === pfad;

/** Look-ups of one drive that wait, and how many run. */
interface Schlange {
  wartend: (() => Promise<void>)[];
  laufend: number;
}

const schlangen = new Map<string, Schlange>();
let offen = 0;

/** What sleeps together: a drive, or a folder where nothing tells the drive. */
function laufwerk(pfad: string): string {
  const { root } = parse(pfad);
  return root === '/' ? (LAUFWERKE.exec(pfad)?.[0] ?? dirname(pfad)) : root;
}

function nachruecken(): void {
  for (const [name, schlange] of schlangen) {
    while (schlange.wartend.length > 0 && schlange.laufend < JE_LAUFWERK && offen < HOECHSTENS) {
      schlange.laufend += 1;
      offen += 1;
      void schlange.wartend.shift()!().then(() => {
        schlange.laufend -= 1;
        offen -= 1;
        nachruecken();
      });
    }
    if (schlange.laufend === 0 && schlange.wartend.length === 0) schlangen.delete(name);
  }
}

/**
 * What lies at a path of the user's; null for nothing. Never ask the system directly: a few files on a sleeping drive
 * would hold up all other file work, saving included. Fails with a sentence after `frist` milliseconds.
 */
export function nachsehen(pfad: string, frist = FRIST_MS): Promise<Stats | null> {
  return new Promise((fertig, scheitern) => {
    let vorbei = false;
    const uhr = setTimeout(() => {
      vorbei = true;
      scheitern(new Fristfehler('Das Laufwerk antwortet nicht. Ist es angeschlossen und wach?'));
    }, frist);
    const name = laufwerk(pfad);
    const schlange = schlangen.get(name) ?? { wartend: [], laufend: 0 };
    schlangen.set(name, schlange);
    schlange.wartend.push(async () => {
      if (vorbei) return;
      fertig(await stat(pfad).catch(() => null));
      clearTimeout(uhr);
    });
    nachruecken();
  });
}

/** The same for what must not wait: null also when the drive doesn't answer soon. */
export const kurzNachsehen = (pfad: string): Promise<Stats | null> =>
  nachsehen(pfad, GEDULD_MS).catch(() => null);

/** Whether something lies at a path; a drive that doesn't answer soon may well have it. */
export const vermutlichDa = (pfad: string): Promise<boolean> =>
  nachsehen(pfad, GEDULD_MS).then(
    (stand) => stand !== null,
    () => true,
  );

/** Makes a folder of the user's where it is missing. Fails with a sentence when its drive doesn't answer soon. */
export async function ordnerAnlegen(pfad: string): Promise<void> {
  if ((await nachsehen(pfad, GEDULD_MS))?.isDirectory()) return;
  try {
    await mkdir(pfad, { recursive: true });
  } catch (fehler) {
    const darueber = dirname(pfad);
    if (fehlercode(fehler) !== 'ENOENT' || darueber === pfad) throw fehler;
    // Node says so of every drive that can only be read. Asked for a single folder, it tells the reason.
    await ordnerAnlegen(darueber);
    await mkdir(pfad);
  }
}

/** State of a file of the user's; fails with a sentence when there is none. */
export async function dateistand(pfad: string): Promise<Stats> {
  const stand = isAbsolute(pfad) ? await nachsehen(pfad) : null;
  if (!stand?.isFile()) throw new Error(`„${basename(pfad)}" ist keine Datei auf diesem Rechner.`);
  return stand;
}
