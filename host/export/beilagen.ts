import { createHash } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { resteEntfernen, wegraeumen } from '../ablage/reste.ts';
import { cacheDir } from '../medien/cache.ts';

/**
 * Every export has a folder from the moment in which a page begins to prepare it until it has ended. Everything drawn
 * for it lies there, and its name tells the export from all others.
 */

const NAME = /^export-[a-z0-9]+$/;

/** The folders of exports that haven't ended, and whether a page is still preparing them. */
const offene = new Map<string, 'vorbereitung' | 'auftrag'>();

/** Path of the folder with a name that `beilagenAnlegen` gave. */
export const beilagenOrdner = (name: string): string => join(cacheDir(), name);

/** Makes the folder for a new request and gives its name. */
export async function beilagenAnlegen(): Promise<string> {
  const name = `export-${Date.now().toString(36)}${Math.random().toString(36).slice(2, 8)}`;
  await mkdir(beilagenOrdner(name), { recursive: true });
  offene.set(name, 'vorbereitung');
  return name;
}

/** Removes the folder of a request that has ended. */
export async function beilagenEntfernen(name: string): Promise<void> {
  if (!NAME.test(name)) return;
  offene.delete(name);
  await wegraeumen(beilagenOrdner(name));
}

/** Removes what requests have left that a crash ended; those of another running program stay. */
export async function alteBeilagenEntfernen(): Promise<void> {
  await resteEntfernen(cacheDir(), (name) => NAME.test(name));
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

const PNG = Buffer.from('89504e470d0a1a0a', 'hex');
const istPng = (daten: unknown): daten is Buffer =>
  Buffer.isBuffer(daten) && daten.subarray(0, PNG.length).equals(PNG);

/** Keeps a picture that was drawn for a clip and gives its name in the request's folder. */
export async function bildAblegen(ordner: string, png: unknown, clipId: string): Promise<string> {
  if (!istPng(png)) throw new Error('Kein gültiges PNG erhalten.');
  const name = `${neuerName(clipId)}.png`;
  await writeFile(join(offener(ordner), name), png);
  return name;
}

/** Makes a folder for the frames of a clip and gives its name in the request's folder. */
export async function folgeAnlegen(ordner: string, clipId: string): Promise<string> {
  const name = neuerName(clipId);
  await mkdir(join(offener(ordner), name));
  return name;
}

/** Keeps one frame in a folder that `folgeAnlegen` made. */
export async function frameAblegen(
  ordner: string,
  folge: string,
  frame: number,
  png: unknown,
): Promise<void> {
  if (!istPng(png) || !/^[\w-]+$/.test(folge)) throw new Error('Kein gültiges PNG erhalten.');
  await writeFile(join(offener(ordner), folge, `${String(frame).padStart(5, '0')}.png`), png);
}

/** Keeps a colour table and gives its name in the request's folder; equal ones share a file. */
export async function tabelleAblegen(ordner: string, text: string): Promise<string> {
  const name = `grade_${createHash('md5').update(text).digest('hex')}.cube`;
  await writeFile(join(offener(ordner), name), text);
  return name;
}
