import { mkdir, readdir, readFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { anwenden, istUnterschied, type Unterschied } from '../../src/lib/projektdatei/unterschied.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { resteEntfernen, wegraeumen } from '../ablage/reste.ts';
import { anhaengen } from '../ablage/schreiben.ts';
import { abdruck, markeVon } from './fremdfassung.ts';
import type { Rohprojekt } from './medienpfade.ts';

/*
 * A supplement holds what an open project has become since its file was written, one difference a line. So an automatic
 * save costs as much as the edit was large. Its name says which text it goes on from, and for which path.
 */

/** Whoever was away for a year after a crash still gets his last minutes back. */
const AUFHEBEN_MS = 366 * 24 * 3_600_000;
/** Below this size a supplement may be longer than its file. */
const KLEIN = 65_536;
/** An automatic save doesn't wait for a drive: what it writes lies elsewhere. */
const GEDULD_MS = 500;

const ENDUNG = '.nachtrag';

/** Where they lie; without a place for them every save writes the whole file. */
let ordner: string | null = null;

/** Names the folder for supplements, and clears away those that nobody has asked for in a long time. */
export async function nachtraegeAblegen(wo: string): Promise<void> {
  ordner = wo;
  await resteEntfernen(wo, (name) => name.endsWith(ENDUNG), AUFHEBEN_MS);
}

const nachtragsname = (marke: string, pfad: string): string =>
  `${marke}-${abdruck(resolve(pfad)).slice(0, 16)}${ENDUNG}`;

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

/** Notes the file that the editor goes on from, and gives the name of this state. */
export function anschliessen(
  pfad: string,
  was: { projekt: Rohprojekt; marke: string; groesse: number },
): string {
  anschluss = { ...was, pfad: resolve(pfad), fassung: String(++nummer), bytes: 0 };
  return anschluss.fassung;
}

/** The open project with what has changed in it since the state `fassung`; null when that isn't the last one. */
export function fortgesetzt(pfad: string, fassung: string, anders: Unterschied): Rohprojekt | null {
  if (anschluss?.fassung !== fassung || anschluss.pfad !== resolve(pfad)) return null;
  return angewandt(anschluss.projekt, anders);
}

/**
 * Saves such a change, and gives the name of the new state. Null when only the whole file will do: it is another one by
 * now, its supplement has grown too long, or the disk has refused.
 */
export function nachtragen(pfad: string, fassung: string, anders: Unterschied): Promise<string | null> {
  return nacheinander(pfad, async () => {
    const projekt = fortgesetzt(pfad, fassung, anders);
    const alt = anschluss;
    if (!ordner || !alt || !projekt) return null;
    const kopf = alt.bytes ? '' : `${JSON.stringify({ pfad: alt.pfad })}\n`;
    const text = `${kopf}${JSON.stringify(anders)}\n`;
    const bytes = alt.bytes + Buffer.byteLength(text);
    // A drive that is asleep still has the file that it had.
    const marke = await markeVon(pfad, GEDULD_MS).catch(() => alt.marke);
    if (marke !== alt.marke || bytes > Math.max(KLEIN, alt.groesse)) return null;

    const neu = { ...alt, projekt, bytes, fassung: String(++nummer) };
    // Behind a line that was broken off nothing can be read any more.
    anschluss = { ...neu, fassung: '' };
    try {
      await mkdir(ordner, { recursive: true, mode: 0o700 });
      await anhaengen(join(ordner, nachtragsname(marke, pfad)), text, !alt.bytes);
    } catch {
      return null;
    }
    anschluss = neu;
    return neu.fassung;
  });
}

/** Removes the supplement of a path, as its file has been written anew: `marke` is that of the text it had before. */
export async function nachtragVerwerfen(pfad: string, marke?: string): Promise<void> {
  const alt = anschluss?.pfad === resolve(pfad) ? anschluss.marke : undefined;
  if (alt) anschluss = null;
  const bisher = marke ?? alt;
  if (ordner && bisher) await wegraeumen(join(ordner, nachtragsname(bisher, pfad)));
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
  const eigener = nachtragsname(marke, pfad);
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
