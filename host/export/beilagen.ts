import { createHash } from 'node:crypto';
import { link, mkdir, readFile, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { keinPlatz } from '../ablage/fehlertext.ts';
import { resteEntfernen, resteFinden, wegraeumen, werkordner } from '../ablage/reste.ts';
import { kurzNachsehen } from '../dateien/nachsehen.ts';
import { cacheDir } from '../medien/cache.ts';

/**
 * Every export has a folder from the moment in which a page begins to prepare it until it has ended. Everything drawn
 * for it lies there, and its name tells the export from all others.
 */

const ANFANG = 'export-';
const NAME = /^export-[\w-]+$/;

/** Begins the hidden name of the folder beside the film in which it is written. */
export const ARBEITSORDNER = '.velmo-export-';
/** File that tells beside which film that is. */
const FILMORT = 'filmort';

/** The folders of exports that haven't ended, and whether a page is still preparing them. */
const offene = new Map<string, 'vorbereitung' | 'auftrag'>();

/** Path of the folder with a name that `beilagenAnlegen` gave. */
export const beilagenOrdner = (name: string): string => join(cacheDir(), name);

/** Makes the folder for a new request and gives its name. */
export async function beilagenAnlegen(): Promise<string> {
  const name = basename(await werkordner(cacheDir(), ANFANG));
  offene.set(name, 'vorbereitung');
  return name;
}

/** Removes the folder of a request that has ended. */
export async function beilagenEntfernen(name: string): Promise<void> {
  if (!NAME.test(name)) return;
  offene.delete(name);
  await wegraeumen(beilagenOrdner(name));
}

/** Notes for a request in which folder its film will be written: a crash would leave gigabytes there, unseen. */
export async function filmortMerken(name: string, ort: string): Promise<void> {
  if (offene.has(name)) await writeFile(join(beilagenOrdner(name), FILMORT), ort).catch(() => {});
}

/** Removes half films from a folder whose program was killed. */
export const halbeFilmeEntfernen = (ort: string): Promise<void> =>
  resteEntfernen(ort, (name) => name.startsWith(ARBEITSORDNER));

/** Removes what requests have left that a crash ended, half films too; those of another running program stay. */
export async function alteBeilagenEntfernen(): Promise<void> {
  for (const rest of await resteFinden(cacheDir(), (name) => NAME.test(name))) {
    const ort = await readFile(join(rest, FILMORT), 'utf8').catch(() => '');
    // What lies on a drive that is gone for now goes with the next export to its place.
    if (ort && (await kurzNachsehen(ort))) await halbeFilmeEntfernen(ort);
    await wegraeumen(rest);
  }
}

/** Whether any export is being prepared, waits or runs. */
export const exportSteht = (): boolean => offene.size > 0;

/** Takes over a prepared folder for the export itself. Fails when the user has cancelled it by now. */
export function beilagenUebernehmen(name: string): void {
  if (offene.get(name) !== 'vorbereitung') throw new Error('abgebrochen');
  offene.set(name, 'auftrag');
}

/** Forgets what a page was preparing that has gone. */
export async function vorbereitungenVerwerfen(): Promise<void> {
  for (const [name, stand] of offene) if (stand === 'vorbereitung') await beilagenEntfernen(name);
}

function offener(name: string): string {
  if (!offene.has(name)) throw new Error('Dieser Export ist schon zu Ende. Starte ihn noch einmal.');
  return beilagenOrdner(name);
}

const HOECHSTENS = 60;
let nummer = 0;

/** A name that no other file of a request has; whose clip it is shows for whoever looks into the folder. */
function neuerName(clipId: string): string {
  nummer += 1;
  return `${clipId.replace(/[^\w-]/g, '').slice(0, HOECHSTENS)}_${nummer}`;
}

/** Writes a file into a request's folder. A full disk is named: the film itself may go to another one that has room. */
async function ablegen(pfad: string, inhalt: Buffer | string): Promise<void> {
  await writeFile(pfad, inhalt).catch((cause) => {
    if (!keinPlatz(cause)) throw cause;
    throw new Error(
      'Auf dem Laufwerk des Zwischenspeichers ist kein Platz mehr. Räum dort auf und versuch es noch einmal.',
      { cause },
    );
  });
}

const PNG = Buffer.from('89504e470d0a1a0a', 'hex');
const istPng = (daten: unknown): daten is Buffer =>
  Buffer.isBuffer(daten) && daten.subarray(0, PNG.length).equals(PNG);

/** Keeps a picture that was drawn for a clip and gives its name in the request's folder. */
export async function bildAblegen(ordner: string, png: unknown, clipId: string): Promise<string> {
  if (!istPng(png)) throw new Error('Kein gültiges PNG erhalten.');
  const name = `${neuerName(clipId)}.png`;
  await ablegen(join(offener(ordner), name), png);
  return name;
}

/** Makes a folder for the frames of a clip and gives its name in the request's folder. */
export async function folgeAnlegen(ordner: string, clipId: string): Promise<string> {
  const name = neuerName(clipId);
  await mkdir(join(offener(ordner), name));
  return name;
}

/** Names that a file gets at once: one after another, those for an hour would take a minute. */
const ZUGLEICH = 500;

/** Keeps one frame in a folder that `folgeAnlegen` made, also for those up to `bis` that look the same. */
export async function frameAblegen(
  ordner: string,
  folge: string,
  frame: number,
  png: unknown,
  bis = 0,
): Promise<void> {
  if (!istPng(png) || !/^[\w-]+$/.test(folge)) throw new Error('Kein gültiges PNG erhalten.');
  const pfad = (nummer: number) => join(offener(ordner), folge, `${String(nummer).padStart(5, '0')}.png`);
  let letzte = pfad(frame);
  await ablegen(letzte, png);
  for (let ab = frame + 1; ab < bis; ab += ZUGLEICH) {
    const naechste = Array.from({ length: Math.min(ZUGLEICH, bis - ab) }, (_, i) => pfad(ab + i));
    const benannt = await Promise.allSettled(naechste.map((name) => link(letzte, name)));
    for (const name of naechste.filter((_, i) => benannt[i]!.status === 'rejected'))
      await link(letzte, name).catch(async () => {
        // Not every drive knows a second name for a file, and none knows as many as a long film has frames.
        await ablegen(name, png);
        letzte = name;
      });
  }
}

/** Keeps a colour table and gives its name in the request's folder; equal ones share a file. */
export async function tabelleAblegen(ordner: string, text: string): Promise<string> {
  const name = `grade_${createHash('md5').update(text).digest('hex')}.cube`;
  await ablegen(join(offener(ordner), name), text);
  return name;
}
