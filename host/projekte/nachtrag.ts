import { link, mkdir, readdir, readFile, realpath } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { anwenden, istUnterschied, type Unterschied } from '../../src/lib/projektdatei/unterschied.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { weiterschreiben } from '../ablage/schreiben.ts';
import { abdruck, markeVon } from './fremdfassung.ts';
import type { Rohprojekt } from './medienpfade.ts';

/*
 * A supplement holds what an open project has become since its file was written, one difference a line. So an automatic
 * save costs as much as the edit was large. Its name says which text it goes on from, and for which path. That text lies
 * beside it as a second name of the file, where that is on the same drive: services that sync may replace the file.
 */

/** Below this size a supplement may be longer than its file. */
const KLEIN = 65_536;
/** An automatic save doesn't wait for a drive: what it writes lies elsewhere. */
const GEDULD_MS = 500;

const NACHTRAG = '.nachtrag';
const GRUNDLAGE = '.grundlage';

/** Where they lie; without a place for them every save writes the whole file. */
let ordner: string | null = null;

/**
 * Names the folder for supplements. One that a crash has left stays until its project is opened: how long ago that was, no
 * date can tell, since a power cut may reset the clock.
 */
export function nachtraegeAblegen(wo: string): void {
  ordner = wo;
}

const ablagename = (marke: string, pfad: string, endung = NACHTRAG): string =>
  `${marke}-${abdruck(resolve(pfad)).slice(0, 16)}${endung}`;

/** The project that the editor has open, as its file and its supplement hold it together. */
interface Anschluss {
  pfad: string;
  /** Changes with every save, so that no difference is ever added to another state than its own. */
  fassung: string;
  projekt: Rohprojekt;
  /** Mark and size of the file. */
  marke: string;
  groesse: number;
  /** Size of the supplement. */
  bytes: number;
}

let anschluss: Anschluss | null = null;
let nummer = 0;

/** Mark of the text that the supplement of a path goes on from, for all paths that the editor has come by. */
const grundlagen = new Map<string, string>();

/** Notes the file that the editor goes on from, and gives the name of this state. */
export function anschliessen(
  pfad: string,
  was: { projekt: Rohprojekt; marke: string; groesse: number },
): string {
  anschluss = { ...was, pfad: resolve(pfad), fassung: String(++nummer), bytes: 0 };
  grundlagen.set(anschluss.pfad, was.marke);
  return anschluss.fassung;
}

/** The open project with what has changed in it since the state `fassung`; null when that isn't the last one. */
export function fortgesetzt(pfad: string, fassung: string, anders: Unterschied): Rohprojekt | null {
  if (anschluss?.fassung !== fassung || anschluss.pfad !== resolve(pfad)) return null;
  return angewandt(anschluss.projekt, anders);
}

/**
 * Saves such a change, and gives the name of the new state. Null when the whole file has to be written: it is gone or
 * another one by now, its supplement has grown too long, or the disk has refused.
 */
export function nachtragen(pfad: string, fassung: string, anders: Unterschied): Promise<string | null> {
  return nacheinander(pfad, async () => {
    const projekt = fortgesetzt(pfad, fassung, anders);
    const alt = anschluss;
    if (!ordner || !alt || !projekt) return null;
    const kopf = alt.bytes ? '' : `${JSON.stringify({ pfad: alt.pfad })}\n`;
    const text = `${kopf}${JSON.stringify(anders)}\n`;
    const bytes = alt.bytes + Buffer.byteLength(text);
    if (bytes > Math.max(KLEIN, alt.groesse)) return null;
    try {
      await mkdir(ordner, { recursive: true, mode: 0o700 });
      await weiterschreiben(join(ordner, ablagename(alt.marke, pfad)), alt.bytes, text);
    } catch {
      return null;
    }
    // Nothing is lost without the file, but the user has to know. A drive that is asleep still has the one that it had.
    if ((await markeVon(pfad, GEDULD_MS).catch(() => alt.marke)) !== alt.marke) return null;
    if (!alt.bytes) await grundlageHalten(pfad, join(ordner, ablagename(alt.marke, pfad, GRUNDLAGE)));
    anschluss = { ...alt, projekt, bytes, fassung: String(++nummer) };
    return anschluss.fassung;
  });
}

const grundlageHalten = (pfad: string, name: string): Promise<void> =>
  realpath(pfad)
    .then((datei) => link(datei, name))
    .catch(() => {});

/** Removes the supplement of a path, as its project now lies somewhere as a whole. */
export async function nachtragVerwerfen(pfad: string, marke = grundlagen.get(resolve(pfad))): Promise<void> {
  if (anschluss?.pfad === resolve(pfad)) anschluss = null;
  if (!ordner || !marke) return;
  for (const endung of [GRUNDLAGE, NACHTRAG]) await wegraeumen(join(ordner, ablagename(marke, pfad, endung)));
}

/**
 * What lay at a path before another computer put the text `marke` there, with changes that had never got into the file;
 * null when nothing was lost, or too much.
 */
export async function verdraengt(
  pfad: string,
  marke: string,
): Promise<{ projekt: Rohprojekt; marke: string } | null> {
  if (!ordner) return null;
  for (const name of await readdir(ordner).catch(() => [])) {
    const [alte = ''] = name.split('-');
    if (alte === marke || name !== ablagename(alte, pfad, GRUNDLAGE)) continue;
    const text = await readFile(join(ordner, name)).catch(() => '');
    // Who writes into a file instead of replacing it changes it under all its names.
    const ganz = abdruck(text) === alte && (await ergaenzt(JSON.parse(String(text)), pfad, alte));
    if (ganz) return { projekt: ganz.projekt, marke: alte };
  }
  return null;
}

/** The lines of a supplement: whose it is, and what follows. */
interface Nachtrag {
  pfad: string;
  zeilen: string[];
}

async function nachtragLesen(datei: string): Promise<Nachtrag | null> {
  try {
    // What stands behind the last break was never finished.
    const [kopf = '', ...zeilen] = (await readFile(datei, 'utf8')).split('\n').slice(0, -1);
    const { pfad } = JSON.parse(kopf);
    return typeof pfad === 'string' ? { pfad, zeilen } : null;
  } catch {
    return null;
  }
}

/**
 * The supplement to a text that was read at a path. A file that was moved brings its own along; a copy doesn't get it
 * while the first one is still there.
 */
async function nachtragZu(pfad: string, marke: string): Promise<Nachtrag | null> {
  if (!ordner) return null;
  const namen = (await readdir(ordner).catch(() => [])).filter((name) => name.startsWith(marke));
  const eigener = ablagename(marke, pfad);
  if (namen.includes(eigener)) return nachtragLesen(join(ordner, eigener));
  for (const name of namen) {
    const nachtrag = await nachtragLesen(join(ordner, name));
    if (nachtrag && (await markeVon(nachtrag.pfad, GEDULD_MS).catch(() => marke)) !== marke) return nachtrag;
  }
  return null;
}

/** A project with what its supplement adds, and the path for which that was written; null when there is nothing. */
export async function ergaenzt(
  projekt: Rohprojekt,
  pfad: string,
  marke: string,
): Promise<{ projekt: Rohprojekt; pfad: string } | null> {
  const nachtrag = await nachtragZu(pfad, marke);
  let stand = projekt;
  for (const zeile of nachtrag?.zeilen ?? []) {
    const anders = ausZeile(zeile);
    const naechster = anders && angewandt(stand, anders);
    if (!naechster) break;
    stand = naechster;
  }
  return nachtrag && stand !== projekt ? { projekt: stand, pfad: nachtrag.pfad } : null;
}

function angewandt(projekt: Rohprojekt, anders: Unterschied): Rohprojekt | null {
  try {
    const neu = anwenden(projekt, anders);
    return istDatensatz(neu) ? neu : null;
  } catch {
    return null;
  }
}

function ausZeile(zeile: string): Unterschied | null {
  try {
    const anders: unknown = JSON.parse(zeile);
    return istUnterschied(anders) ? anders : null;
  } catch {
    return null;
  }
}
