import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import { elternOrdner } from '../../lib/medien/pfad.ts';
import { dateienText } from '../../lib/medien/text.ts';
import type { Medienordner } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import { type Import, type Importdatei, type Importfortschritt, importieren } from './einlesen.ts';
import { importMelden, nebenbeiMelden } from './melden.ts';
import { offenerOrdner } from './offenerordner.ts';

/** Where files go: a media folder by its id or by its name, or null for none. */
export type Ablageziel = string | null | { name: string };

interface Fund extends Omit<Importdatei, 'ordner'> {
  /** Name of the folder that the file came from; empty when it lies directly in a drive. */
  herkunft: string;
}

const leerText = (ordner: string) => `Im Ordner „${ordner}" liegen keine Video-, Ton- oder Bilddateien.`;

/** Opens the media folder of that name, which is made when there is none. Without a name it is the open one. */
export function ordnerFuerName(name: string): string | null {
  const stand = editorStore.getState();
  const gesucht = name.trim();
  if (!gesucht) return offenerOrdner(stand);
  const ordner = stand.project.folders.find((einer) => einer.name.toLowerCase() === gesucht.toLowerCase());
  if (!ordner) return stand.addFolder(gesucht);
  stand.setActiveFolder(ordner.id);
  return ordner.id;
}

/**
 * Imports files and whole folders and gives the new ids. Without a target each file goes into the media folder
 * that is named after the folder it came from. Hand over the paths of a drop unawaited: whoever opens another project
 * meanwhile would lose them.
 */
export function dateienAblegen(
  pfade: readonly string[] | Promise<readonly string[]>,
  ziel?: Ablageziel,
  fortschritt?: Importfortschritt,
  besonderes: Pick<Import, 'rolle'> = {},
): Promise<string[]> {
  const stand = editorStore.getState();
  // What goes into a role shows there, and the pool stays as it is.
  const ordnerFuer = jeName(offenerOrdner(stand), !besonderes.rolle);
  const suchen = async (): Promise<Importdatei[]> => {
    const funde = await dateienFinden(pfade);
    return funde.map(({ herkunft, ...fund }) => ({
      ...fund,
      ordner: () =>
        ziel === null || typeof ziel === 'string' ? ziel : ordnerFuer(ziel ? ziel.name : herkunft),
    }));
  };

  return importieren({
    dateien: suchen(),
    fortschritt,
    ...besonderes,
    danach({ ids, alles }) {
      const ordner = ordnerVon(ids);
      // Whoever stayed with the import sees all that it brought.
      if (ordner.length > 1 && ordner.some(({ id }) => id === editorStore.getState().activeFolder))
        editorStore.getState().setActiveFolder(null);
      if (!alles) return;
      if (ordner.length === 1) nebenbeiMelden(`${dateienText(ids.length)} im Ordner „${ordner[0]!.name}".`);
      if (ordner.length > 1)
        nebenbeiMelden(
          `${dateienText(ids.length)} in ${ordner.length} Ordnern: ${aufgezaehlt(ordner.map(({ name }) => name))}.`,
        );
    },
  });
}

/** The files behind dropped paths, which may still be on their way; a folder stands for all the media in it. */
export async function dateienFinden(
  kommende: readonly string[] | Promise<readonly string[]>,
): Promise<Fund[]> {
  // Thousands of paths take seconds.
  importMelden('Suche Dateien…');
  const pfade = await kommende;
  const inhalte = (await velmo?.ordnerInhalte(pfade)) ?? [];
  const funde = pfade.flatMap((pfad, i): Fund[] => {
    const inhalt = inhalte[i];
    if (!inhalt) return [{ pfad, herkunft: elternOrdner(pfad) }];
    const name = inhalt.name || pfad;
    if (!inhalt.dateien.length) editorStore.getState().setStatus(leerText(name));
    const { mehr, untertitel } = inhalt;
    return inhalt.dateien.map((pfad) => ({ pfad, herkunft: name, mehr: mehr && name, untertitel }));
  });
  if (!funde.length) nebenbeiMelden('Darin sind keine Dateien.');
  return funde;
}

/**
 * Finds the media folder of a name and opens it, but only the first time: then the user may look elsewhere. Files
 * without an origin go where he was.
 */
function jeName(offener: string | null, oeffnen = true): (name: string) => string | null {
  const ordnerIds = new Map([['', offener]]);
  return (name) => {
    if (!ordnerIds.has(name)) {
      const { activeFolder, setActiveFolder } = editorStore.getState();
      ordnerIds.set(name, ordnerFuerName(name));
      if (!oeffnen) setActiveFolder(activeFolder);
    }
    return ordnerIds.get(name) ?? null;
  };
}

/** The media folders that these files lie in. */
function ordnerVon(assetIds: readonly string[]): Medienordner[] {
  const { assets, folders } = editorStore.getState().project;
  const ids = new Set(assetIds.map((id) => assets[id]?.folderId));
  return [...ids].flatMap((id) => folders.find((ordner) => ordner.id === id) ?? []);
}

/** Imports all media of a folder and its sub-folders into one media folder; without a path the host asks for one. */
export async function ordnerImportieren(pfad?: string): Promise<void> {
  const { setStatus } = editorStore.getState();
  const ordnerFuer = jeName(null);
  let name = '';
  // The search is a part of the import, so that no other project comes before its end.
  const suchen = async (): Promise<Importdatei[]> => {
    const ordner = await velmo?.importOrdner(pfad);
    if (!ordner) return [];
    const { dateien, mehr, untertitel } = ordner;
    name = ordner.name;
    if (!dateien.length) setStatus(leerText(name));
    return dateien.map((pfad) => ({ pfad, ordner: () => ordnerFuer(name), mehr: mehr && name, untertitel }));
  };
  await importieren({
    dateien: suchen(),
    anfang: (von) => `${dateienText(von)} aus „${name}" ${von === 1 ? 'wird' : 'werden'} importiert…`,
  });
}
