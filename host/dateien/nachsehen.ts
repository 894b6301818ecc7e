import type { Stats } from 'node:fs';
import { stat } from 'node:fs/promises';
import { basename, isAbsolute } from 'node:path';

/** All file work of the program shares these threads; the launcher asks for more than the usual four. */
const FAEDEN = Number(process.env.UV_THREADPOOL_SIZE) || 4;
/** Look-ups at the same time on drives that answer. */
const ZUGLEICH = 3;
/** Most that may wait for sleeping drives as well: the other threads save and read. */
const HOECHSTENS = Math.max(2, Math.floor(FAEDEN / 2));
/** From then on a look-up counts as hanging and lets the next one go ahead. */
const HAENGT_MS = 250;
/** Disks that have to start turning, and drives on the network, may take this long. */
const FRIST_MS = 30_000;

/** The drive gave no answer in time, so nobody knows what lies at the path. */
export class Laufwerkschweigen extends Error {
  constructor() {
    super('Das Laufwerk antwortet nicht. Ist es angeschlossen und wach?');
  }
}

const wartend: (() => void)[] = [];
let offen = 0;
let haengend = 0;

function nachruecken(): void {
  while (wartend.length > 0 && offen < HOECHSTENS && offen - haengend < ZUGLEICH) wartend.shift()!();
}

async function fragen(pfad: string): Promise<Stats | null> {
  offen += 1;
  let haengt = false;
  const uhr = setTimeout(() => {
    haengt = true;
    haengend += 1;
    nachruecken();
  }, HAENGT_MS);
  try {
    return await stat(pfad).catch(() => null);
  } finally {
    clearTimeout(uhr);
    offen -= 1;
    if (haengt) haengend -= 1;
    nachruecken();
  }
}

/**
 * What lies at a path of the user's; null for nothing. Never ask the system directly: a few sleeping drives would
 * hold up all other file work, saving included. Fails with a `Laufwerkschweigen` after `frist` milliseconds.
 */
export function nachsehen(pfad: string, frist = FRIST_MS): Promise<Stats | null> {
  return new Promise((fertig, scheitern) => {
    let vorbei = false;
    const uhr = setTimeout(() => {
      vorbei = true;
      scheitern(new Laufwerkschweigen());
    }, frist);
    wartend.push(() => {
      if (vorbei) return;
      void fragen(pfad).then((stand) => {
        clearTimeout(uhr);
        fertig(stand);
      });
    });
    nachruecken();
  });
}

/** State of a file of the user's; fails with a sentence when there is none. */
export async function dateistand(pfad: string, frist?: number): Promise<Stats> {
  const stand = isAbsolute(pfad) ? await nachsehen(pfad, frist) : null;
  if (!stand?.isFile()) throw new Error(`„${basename(pfad)}" ist keine Datei auf diesem Rechner.`);
  return stand;
}
