import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { dirname, join, resolve } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import {
  anwenden,
  istUnterschied,
  type Unterschied,
  unterschied,
} from '../../src/lib/projektdatei/unterschied.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { weiterschreiben } from '../ablage/schreiben.ts';
import { kurzNachsehen, vermutlichDa } from '../dateien/nachsehen.ts';
import { abdruck, markeVon } from './fremdfassung.ts';
import type { Rohprojekt } from './medienpfade.ts';
import { PROJEKT_ENDUNG } from './namen.ts';

/*
 * A supplement holds what an open project has become since its file was written, one difference a line. So an automatic
 * save costs as much as the edit was large. Its name says which text it goes on from, and for which path. A copy of that
 * text lies beside it: colleagues and services that sync may replace the file, also while its drive is gone from here.
 */

/** Below this size a supplement may be longer than its file. */
const KLEIN = 65_536;
/** An automatic save doesn't wait for a drive: what it writes lies elsewhere. */
const GEDULD_MS = 500;

const NACHTRAG = '.nachtrag';
const GRUNDLAGE = '.grundlage';
/** Its ending while the program itself replaces the file. */
const GELOEST = '.geloest';

/** Where they lie; without a place for them every save writes the whole file. */
let ordner: string | null = null;

/**
 * Names the folder for supplements. One that a crash has left stays until its project is opened: how long ago that was, no
 * date can tell, since a power cut may reset the clock.
 */
export function nachtraegeAblegen(wo: string): void {
  ordner = wo;
}

/** Name of the supplement to a text for a path; that of the text beside it differs in its ending. */
const ablagename = (marke: string, pfad: string): string => `${marke}-${abdruck(resolve(pfad)).slice(0, 16)}`;

/** The supplement that was found for a file. */
export interface Fund {
  name: string;
  /** For which path it was written. */
  pfad: string;
  /** Size, up to its last whole line. */
  bytes: number;
}

/** The project that the editor has open, as its file and its supplement hold it together. */
interface Anschluss {
  pfad: string;
  /** Changes with every save, so that no difference is ever added to another state than its own. */
  fassung: string;
  projekt: Rohprojekt;
  /** Mark and size of the file. */
  marke: string;
  groesse: number;
  /** Its text, until a copy lies beside the supplement. The project may have found its media elsewhere since it was read. */
  text: Buffer | null;
  /** Mark of the text from which the project was once opened. */
  herkunft: string;
  /** Name and size of the supplement. */
  ablage: string;
  bytes: number;
}

let anschluss: Anschluss | null = null;
let nummer = 0;

/** Name of the supplement that belongs to a path, for all paths that the editor has come by. */
const ablagen = new Map<string, string>();

/** Notes the file that the editor goes on from, with its supplement, and gives the name of this state. */
export function anschliessen(
  pfad: string,
  was: Pick<Anschluss, 'projekt' | 'marke' | 'herkunft'> & { text: Buffer },
  { name: ablage, bytes } = { name: ablagename(was.marke, pfad), bytes: 0 },
): string {
  const groesse = was.text.length;
  anschluss = { ...was, groesse, pfad: resolve(pfad), fassung: String(++nummer), ablage, bytes };
  ablagen.set(anschluss.pfad, ablage);
  return anschluss.fassung;
}

/** The open project with what has changed in it since the state `fassung`; null when that isn't the last one. */
export function fortgesetzt(
  pfad: string,
  fassung: string,
  anders: Unterschied,
): Pick<Anschluss, 'projekt' | 'herkunft'> | null {
  if (anschluss?.fassung !== fassung || anschluss.pfad !== resolve(pfad)) return null;
  const projekt = angewandt(anschluss.projekt, anders);
  return projekt && { projekt, herkunft: anschluss.herkunft };
}

/**
 * Saves such a change, and gives the name of the new state. Null when the whole file has to be written: it is another one by
 * now, its supplement has grown too long, or the disk has refused. While the file is gone the supplement takes all there is.
 */
export function nachtragen(pfad: string, fassung: string, anders: Unterschied): Promise<string | null> {
  return nacheinander(pfad, async () => {
    const projekt = fortgesetzt(pfad, fassung, anders)?.projekt;
    const alt = anschluss;
    if (!ordner || !alt || !projekt) return null;
    const kopf = alt.bytes ? '' : `${JSON.stringify({ pfad: alt.pfad })}\n`;
    const zeilen = `${kopf}${JSON.stringify(anders)}\n`;
    const bytes = alt.bytes + Buffer.byteLength(zeilen);
    const ablage = join(ordner, alt.ablage);
    try {
      await mkdir(ordner, { recursive: true, mode: 0o700 });
      await grundlageHalten(alt, ablage + GRUNDLAGE);
      await weiterschreiben(ablage + NACHTRAG, alt.bytes, zeilen);
    } catch {
      return null;
    }
    // A drive that is asleep still has the file that it had.
    const dort = await markeVon(pfad, GEDULD_MS).catch(() => alt.marke);
    if (dort !== null && (dort !== alt.marke || bytes > Math.max(KLEIN, alt.groesse))) return null;
    anschluss = { ...alt, projekt, bytes, fassung: String(++nummer) };
    return anschluss.fassung;
  });
}

/** Does the same with all of a project whose file could not be written, if that is the one which is open. */
export const aufheben = async (
  pfad: string,
  projekt: Rohprojekt,
  herkunft: string | undefined,
): Promise<string | null> => {
  if (anschluss?.pfad !== resolve(pfad) || anschluss.herkunft !== herkunft) return null;
  const { fassung } = anschluss;
  const anders = unterschied(anschluss.projekt, projekt);
  return anders ? nachtragen(pfad, fassung, anders) : fassung;
};

/** Keeps the text that a supplement goes on from. A disk without room for it may still have some for the changes. */
async function grundlageHalten(von: Anschluss, name: string): Promise<void> {
  if (!von.text) return;
  await writeFile(name, von.text, { mode: 0o600 }).then(
    () => {
      von.text = null;
    },
    () => {},
  );
}

async function grundlagenVon(pfad: string, endung = GRUNDLAGE): Promise<string[]> {
  const ende = ablagename('', pfad) + endung;
  const namen = ordner ? await readdir(ordner).catch(() => []) : [];
  return namen.filter((name) => name.endsWith(ende)).map((name) => name.slice(0, -endung.length));
}

/**
 * Called before the program itself replaces a file. Else, killed right after that, it would take its own text for another
 * computer's at the next start. Gives the way back, for a write that fails: the supplement goes on from there.
 */
export async function grundlagenLoesen(pfad: string): Promise<() => Promise<void>> {
  // The file may have been moved here together with what belongs to it.
  const namen = new Set([ablagen.get(resolve(pfad)), ...(await grundlagenVon(pfad))]);
  const umstellen = async (von: string, nach: string) => {
    for (const name of namen)
      if (ordner && name)
        await umbenennen(join(ordner, name + von), join(ordner, name + nach)).catch(() => {});
  };
  await umstellen(GRUNDLAGE, GELOEST);
  return () => umstellen(GELOEST, GRUNDLAGE);
}

/** Removes the supplement of a path, as its project now lies somewhere as a whole. */
export async function nachtragVerwerfen(
  pfad: string,
  name: string | null = ablagen.get(resolve(pfad)) ?? null,
): Promise<void> {
  if (anschluss?.pfad === resolve(pfad)) anschluss = null;
  if (!ordner || !name) return;
  for (const endung of [GRUNDLAGE, GELOEST, NACHTRAG]) await wegraeumen(join(ordner, name + endung));
}

/** Tidies up after a program that was killed while it replaced a file, which now has the text `marke`. */
export async function grundlagenOrdnen(pfad: string, marke: string): Promise<void> {
  for (const name of await grundlagenVon(pfad, GELOEST)) {
    const geloest = join(ordner!, name + GELOEST);
    if (name === ablagename(marke, pfad))
      await umbenennen(geloest, join(ordner!, name + GRUNDLAGE)).catch(() => {});
    else await wegraeumen(geloest);
  }
}

/** A project with changes that had never got into its file, which somebody else has replaced, renamed or moved by now. */
interface Verdraengtes {
  projekt: Rohprojekt;
  /** Where it lay. */
  pfad: string;
  nachtrag: string;
}

/**
 * What lay at a path before another computer put the text `marke` there, or took the file away; null when nothing was lost,
 * or too much.
 */
export async function verdraengt(pfad: string, marke: string | null): Promise<Verdraengtes | null> {
  for (const name of await grundlagenVon(pfad)) {
    const projekt = marke && name.startsWith(marke) ? null : await ausGrundlage(name, pfad);
    if (projekt) return { projekt, pfad, nachtrag: name };
  }
  return null;
}

/**
 * The same for a file that is gone from its path, where nobody will look for it again. It shows beside the projects of its
 * folder, and wherever `projekt` was once the same film.
 */
export async function verwaist(
  projekt: Rohprojekt,
  pfad: string,
  marke: string,
): Promise<Verdraengtes | null> {
  for (const datei of ordner ? await readdir(ordner).catch(() => []) : []) {
    const name = datei.endsWith(GRUNDLAGE) && !datei.startsWith(marke) && datei.slice(0, -GRUNDLAGE.length);
    const alterPfad = name && (await nachtragLesen(name))?.pfad;
    // A drive that doesn't answer may well have it.
    if (!alterPfad || (await vermutlichDa(alterPfad))) continue;
    const altes = await ausGrundlage(name, alterPfad);
    if (altes && (dirname(alterPfad) === dirname(resolve(pfad)) || istVerwandt(altes, projekt)))
      return { projekt: altes, pfad: alterPfad, nachtrag: name };
  }
  return null;
}

/**
 * For a file that is gone, but has changes here which no other one has: a project beside it. Without any its drive may have
 * left an empty place.
 */
export async function nachbarDesVerschollenen(pfad: string): Promise<string | null> {
  if (!(await grundlagenVon(pfad)).length || (await vermutlichDa(pfad))) return null;
  const daneben = await readdir(dirname(pfad)).catch(() => []);
  const nachbar = daneben.find((name) => name.endsWith(PROJEKT_ENDUNG));
  return nachbar ? join(dirname(pfad), nachbar) : null;
}

/** The text that is kept for a supplement, with its changes. */
async function ausGrundlage(name: string, pfad: string): Promise<Rohprojekt | null> {
  const text = await readFile(join(ordner!, name + GRUNDLAGE)).catch(() => '');
  const [marke = ''] = name.split('-');
  // A crash may have left half of it.
  const ganz = abdruck(text) === marke && (await ergaenzt(JSON.parse(String(text)), pfad, marke));
  return ganz ? ganz.projekt : null;
}

/** Whether two projects have a clip or a medium in common: ids are random, and only copies keep them. */
function istVerwandt(eines: Rohprojekt, anderes: Rohprojekt): boolean {
  const ids = ({ assets, clips }: Rohprojekt) => [
    ...(istDatensatz(assets) ? Object.keys(assets) : []),
    ...(Array.isArray(clips) ? clips.flatMap((clip) => (istDatensatz(clip) ? clip.id : [])) : []),
  ];
  const bekannte = new Set(ids(eines));
  return ids(anderes).some((id) => bekannte.has(id));
}

/** Leaves a supplement to its file, should that come back, but shows what is in it to nobody else any more. */
export const grundlageAblegen = (name: string): Promise<void> =>
  umbenennen(join(ordner!, name + GRUNDLAGE), join(ordner!, name + GELOEST)).catch(() => {});

type Nachtrag = Fund & { zeilen: string[] };

const laenge = (zeile: string): number => Buffer.byteLength(zeile) + 1;

async function nachtragLesen(name: string): Promise<Nachtrag | null> {
  try {
    // What stands behind the last break was never finished.
    const [kopf = '', ...zeilen] = (await readFile(join(ordner!, name + NACHTRAG), 'utf8'))
      .split('\n')
      .slice(0, -1);
    const { pfad } = JSON.parse(kopf);
    return typeof pfad === 'string' ? { name, pfad, bytes: laenge(kopf), zeilen } : null;
  } catch {
    return null;
  }
}

/**
 * The supplements to a text that was read at a path, its own first. A file that was moved brings its own along; a copy
 * doesn't get it while the first one is still there.
 */
async function* nachtraegeZu(pfad: string, marke: string): AsyncGenerator<Nachtrag> {
  const dateien = ordner ? await readdir(ordner).catch(() => []) : [];
  const eigener = ablagename(marke, pfad);
  const namen = dateien
    .filter((datei) => datei.startsWith(marke) && datei.endsWith(NACHTRAG))
    .map((datei) => datei.slice(0, -NACHTRAG.length))
    .sort((a, b) => Number(b === eigener) - Number(a === eigener));
  for (const name of namen) {
    const nachtrag = await nachtragLesen(name);
    if (!nachtrag) continue;
    if (
      name === eigener ||
      (await istEineDatei(nachtrag.pfad, pfad)) ||
      !(await liegtNochAn(nachtrag.pfad, marke))
    )
      yield nachtrag;
  }
}

/** A drive that doesn't answer may well have it. */
const liegtNochAn = async (pfad: string, marke: string): Promise<boolean> =>
  (await markeVon(pfad, GEDULD_MS).catch(() => marke)) === marke;

/** Whether two paths lead to one file, as through a link or another letter for its drive. */
async function istEineDatei(pfad: string, anderer: string): Promise<boolean> {
  const [eine, andere] = await Promise.all([pfad, anderer].map(kurzNachsehen));
  return !!eine && eine.ino === andere?.ino && eine.dev === andere.dev;
}

/** A project with what its supplement adds, and which one that is; null when there is nothing. */
export async function ergaenzt(
  projekt: Rohprojekt,
  pfad: string,
  marke: string,
): Promise<{ projekt: Rohprojekt; nachtrag: Fund } | null> {
  // One that a crash has left without a whole line says nothing, and another path may have gone on from the same text.
  for await (const nachtrag of nachtraegeZu(pfad, marke)) {
    let stand = projekt;
    for (const zeile of nachtrag.zeilen) {
      const anders = ausZeile(zeile);
      const naechster = anders && angewandt(stand, anders);
      if (!naechster) break;
      stand = naechster;
      nachtrag.bytes += laenge(zeile);
    }
    if (stand !== projekt) return { projekt: stand, nachtrag };
  }
  return null;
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
