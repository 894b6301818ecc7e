import type { Velmo } from '../../bruecke/velmo.ts';
import { velmo } from '../../bruecke/zugang.ts';
import { elternOrdner } from '../../lib/medien/pfad.ts';
import { dateienText } from '../../lib/medien/text.ts';
import { editorStore } from '../store/store.ts';
import { einlesen, type Importdatei, type Importfortschritt } from './einlesen.ts';

/** Where files go: a media folder by its id or by its name, or null for none. */
export type Ablageziel = string | null | { name: string };

interface Fund {
  pfad: string;
  /** Name of the folder that the file came from; empty when it lies directly in a drive. */
  herkunft: string;
}

const leerText = (ordner: string) => `Im Ordner „${ordner}" liegen keine Video-, Ton- oder Bilddateien.`;

/** Opens the media folder of that name, which is made when there is none. Without a name it is the open one. */
export function ordnerFuerName(name: string): string | null {
  const { project, activeFolder, setActiveFolder, addFolder } = editorStore.getState();
  const gesucht = name.trim();
  if (!gesucht) return activeFolder;
  const ordner = project.folders.find((einer) => einer.name.toLowerCase() === gesucht.toLowerCase());
  if (!ordner) return addFolder(gesucht);
  setActiveFolder(ordner.id);
  return ordner.id;
}

/**
 * Imports files and whole folders and gives the new ids. Without a target each file goes into the media folder
 * that is named after the folder it came from.
 */
export async function dateienAblegen(
  pfade: readonly string[],
  ziel?: Ablageziel,
  fortschritt?: Importfortschritt,
): Promise<string[]> {
  const { projektMarke: marke, fuerProjekt, setStatus } = editorStore.getState();
  const funde = velmo ? await dateienFinden(velmo, pfade) : [];
  let dateien: Importdatei[] = [];
  fuerProjekt(marke, () => {
    dateien = ziel === undefined ? nachHerkunft(funde) : inOrdner(funde, ziel);
  });

  const { ids, alles } = await einlesen({ dateien, marke, fortschritt });
  const ordner = alles ? zielnamen(dateien) : [];
  if (ordner.length === 1) setStatus(`${dateienText(dateien.length)} im Ordner „${ordner[0]}".`);
  if (ordner.length > 1)
    setStatus(`${dateienText(dateien.length)} in ${ordner.length} Ordnern: ${ordner.join(', ')}.`);
  return ids;
}

/** The files behind dropped paths; a folder stands for all the media in it. */
async function dateienFinden(bruecke: Velmo, pfade: readonly string[]): Promise<Fund[]> {
  const funde: Fund[] = [];
  for (const pfad of pfade) {
    if (!(await bruecke.istOrdner(pfad))) {
      funde.push({ pfad, herkunft: elternOrdner(pfad) });
      continue;
    }
    const inhalt = await bruecke.importOrdner(pfad);
    const name = inhalt?.name || pfad;
    if (!inhalt?.dateien.length) editorStore.getState().setStatus(leerText(name));
    else funde.push(...inhalt.dateien.map((datei) => ({ pfad: datei, herkunft: name })));
  }
  return funde;
}

function inOrdner(funde: readonly Fund[], ziel: Ablageziel): Importdatei[] {
  const ordnerId = ziel && typeof ziel === 'object' ? ordnerFuerName(ziel.name) : ziel;
  return funde.map(({ pfad }) => ({ pfad, ordnerId }));
}

function nachHerkunft(funde: readonly Fund[]): Importdatei[] {
  // Files without an origin go where the user is now, not into the folder that the others open.
  const ordnerIds = new Map([['', editorStore.getState().activeFolder]]);
  return funde.map(({ pfad, herkunft }) => {
    if (!ordnerIds.has(herkunft)) ordnerIds.set(herkunft, ordnerFuerName(herkunft));
    return { pfad, ordnerId: ordnerIds.get(herkunft) ?? null };
  });
}

function zielnamen(dateien: readonly Importdatei[]): string[] {
  const { folders } = editorStore.getState().project;
  const ids = new Set(dateien.map(({ ordnerId }) => ordnerId));
  return [...ids].flatMap((id) => folders.find((ordner) => ordner.id === id)?.name ?? []);
}

/** Imports all media of a folder and its sub-folders into one media folder; without a path the host asks for one. */
export async function ordnerImportieren(pfad?: string): Promise<void> {
  const { projektMarke: marke, fuerProjekt, setStatus } = editorStore.getState();
  const ordner = await velmo?.importOrdner(pfad);
  if (!ordner) return;
  const { name, dateien } = ordner;
  if (!dateien.length) {
    setStatus(leerText(name));
    return;
  }
  let ordnerId: string | null = null;
  if (!fuerProjekt(marke, () => (ordnerId = ordnerFuerName(name)))) return;
  await einlesen({
    dateien: dateien.map((datei) => ({ pfad: datei, ordnerId })),
    marke,
    anfang: `${dateienText(dateien.length)} aus „${name}" ${dateien.length === 1 ? 'wird' : 'werden'} importiert…`,
  });
}
