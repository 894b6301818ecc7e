import { mkdir, readFile, rm } from 'node:fs/promises';
import { basename, dirname } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { neuSchreiben, resteEntfernen, sicherSchreiben } from '../ablage/schreiben.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { neuVerknuepfen, type Rohprojekt, relPfadeSetzen } from './medienpfade.ts';
import { autoName, freierPfad, PROJEKT_ENDUNG, sauberName } from './namen.ts';

/** A project as the file holds it; readable by people and by comparing tools. */
export const projekttext = (projekt: Rohprojekt): string => JSON.stringify(projekt, null, 2);

/** Saves a project; the previous version stays beside it. */
export function speichern(projekt: Rohprojekt, pfad: string): Promise<void> {
  return nacheinander(pfad, async () => {
    await relPfadeSetzen(projekt, pfad);
    await sicherSchreiben(pfad, projekttext(projekt), { sicherung: true });
  });
}

/** Opens a project and finds media that moved with it. */
export function oeffnen(pfad: string): Promise<{ path: string; data: unknown; neuVerknuepft: number }> {
  return nacheinander(pfad, async () => {
    await resteEntfernen(pfad);
    const data = await lesen(pfad);
    return { path: pfad, data, neuVerknuepft: istDatensatz(data) ? await neuVerknuepfen(data, pfad) : 0 };
  });
}

async function lesen(pfad: string): Promise<unknown> {
  const text = await readFile(pfad, 'utf8').catch((fehler) => {
    throw new Error(fehlertext(fehler));
  });
  try {
    return JSON.parse(text);
  } catch {
    const rat = (await nachsehen(`${pfad}.sicherung`))
      ? ` Die vorige Fassung liegt daneben als „${basename(pfad)}.sicherung".`
      : '';
    throw new Error(`Die Datei „${basename(pfad)}" ist beschädigt oder kein Projekt.${rat}`);
  }
}

async function projektLesen(pfad: string): Promise<Rohprojekt> {
  const projekt = await lesen(pfad);
  if (!istDatensatz(projekt)) throw new Error(`Die Datei „${basename(pfad)}" ist kein Projekt.`);
  return projekt;
}

/** Free path in the project folder for a project that was never saved. */
export async function autoPfad(ordner: string, name: string): Promise<string> {
  await mkdir(ordner, { recursive: true });
  return freierPfad(ordner, autoName(name));
}

/** Gives a project and its file a new name; the old file goes only when the new one is complete. */
export function umbenennen(pfad: string, wunsch: string): Promise<{ path: string; name: string }> {
  const name = sauberName(wunsch);
  return nacheinander(pfad, async () => {
    const projekt = { ...(await projektLesen(pfad)), name };
    if (basename(pfad) === name + PROJEKT_ENDUNG) {
      await sicherSchreiben(pfad, projekttext(projekt), { sicherung: true });
      return { path: pfad, name };
    }
    const ziel = await unterFreiemNamen(dirname(pfad), name, projekt);
    await rm(pfad, { force: true });
    return { path: ziel, name };
  });
}

/** Puts a copy beside a project. */
export function duplizieren(pfad: string): Promise<{ path: string; name: string }> {
  return nacheinander(pfad, async () => {
    const projekt = await projektLesen(pfad);
    const alt =
      typeof projekt.name === 'string' && projekt.name ? projekt.name : basename(pfad, PROJEKT_ENDUNG);
    const name = sauberName(`${alt} Kopie`);
    return { path: await unterFreiemNamen(dirname(pfad), name, { ...projekt, name }), name };
  });
}

/** Writes to the first free name, also when another program takes it at the same moment. */
async function unterFreiemNamen(ordner: string, name: string, projekt: Rohprojekt): Promise<string> {
  for (;;) {
    const ziel = await freierPfad(ordner, name);
    try {
      await neuSchreiben(ziel, projekttext(projekt));
      return ziel;
    } catch (fehler) {
      if ((fehler as NodeJS.ErrnoException).code !== 'EEXIST') throw fehler;
    }
  }
}
