import { readdir, readFile, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { umbenennen as dateiUmbenennen } from '../../skripte/umbenennen.mjs';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { ohneSchreibweise } from '../../src/lib/medien/dateiname.ts';
import { fehlercode, fehlertext } from '../ablage/fehlertext.ts';
import { nacheinander } from '../ablage/reihe.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { neuSchreiben, schreibresteEntfernen, sicherSchreiben } from '../ablage/schreiben.ts';
import { nachsehen, ordnerAnlegen } from '../dateien/nachsehen.ts';
import { alsEigeneMerken, istEigene, istFremd } from './fremdfassung.ts';
import { neuVerknuepfen, type Rohprojekt, relPfadeSetzen } from './medienpfade.ts';
import { autoName, freierPfad, PROJEKT_ENDUNG, sauberName } from './namen.ts';

/** A project as the file holds it; readable by people and by comparing tools. */
export const projekttext = (projekt: Rohprojekt): string => JSON.stringify(projekt, null, 2);

/**
 * Saves a project and gives the file that holds it now; the previous version stays beside it. What another computer
 * has written meanwhile is never replaced, unless the user has just chosen that file: then the project goes on in a
 * new one beside it.
 */
export function speichern(projekt: Rohprojekt, pfad: string, gewaehlt = false): Promise<string> {
  return nacheinander(pfad, async () => {
    await relPfadeSetzen(projekt, pfad);
    const text = projekttext(projekt);
    const fremd = !gewaehlt && (await istFremd(pfad));
    alsEigeneMerken(text);
    if (fremd) return unterFreiemNamen(dirname(pfad), basename(pfad, PROJEKT_ENDUNG), text);
    await sicherSchreiben(pfad, text, { sicherung: true }).catch((fehler: NodeJS.ErrnoException) => {
      throw fehler.code === 'ENOENT' ? new Error(ohneOrdner(dirname(pfad))) : fehler;
    });
    return pfad;
  });
}

/** The folder was renamed, moved or thrown away while its project was open, or its drive has gone. */
const ohneOrdner = (ordner: string) =>
  `Der Ordner „${basename(ordner)}" ist nicht mehr da. Bring ihn zurück oder speicher an einem anderen Ort.`;

/** Opens a project and finds media that moved with it. */
export function oeffnen(pfad: string): Promise<{ path: string; data: unknown; neuVerknuepft: number }> {
  return nacheinander(pfad, async () => {
    await schreibresteEntfernen(pfad);
    const text = await textLesen(pfad);
    const data = await deuten(text, pfad);
    alsEigeneMerken(text);
    return { path: pfad, data, neuVerknuepft: istDatensatz(data) ? await neuVerknuepfen(data, pfad) : 0 };
  });
}

const textLesen = (pfad: string): Promise<string> =>
  readFile(pfad, 'utf8').catch((fehler) => {
    throw new Error(fehlertext(fehler));
  });

async function deuten(text: string, pfad: string): Promise<unknown> {
  try {
    return JSON.parse(text);
  } catch {
    const rat = (await nachsehen(`${pfad}.sicherung`))
      ? ` Die vorige Fassung liegt daneben als „${basename(pfad)}.sicherung".`
      : '';
    throw new Error(`Die Datei „${basename(pfad)}" ist beschädigt oder kein Projekt.${rat}`);
  }
}

async function projektLesen(pfad: string): Promise<{ projekt: Rohprojekt; eigenes: boolean }> {
  const text = await textLesen(pfad);
  const projekt = await deuten(text, pfad);
  if (!istDatensatz(projekt)) throw new Error(`Die Datei „${basename(pfad)}" ist kein Projekt.`);
  return { projekt, eigenes: istEigene(text) };
}

/** Free path in the project folder for a project that was never saved. */
export async function autoPfad(ordner: string, name: string): Promise<string> {
  await ordnerAnlegen(ordner);
  return freierPfad(ordner, autoName(name));
}

/** Gives a project and its file a new name; the old file goes only when the new one is complete. */
export function umbenennen(pfad: string, wunsch: string): Promise<{ path: string; name: string }> {
  const name = sauberName(wunsch);
  return nacheinander(pfad, async () => {
    const { projekt, eigenes } = await projektLesen(pfad);
    const text = projekttext({ ...projekt, name });
    // The editor may have this project open as it was before another computer changed the file.
    if (eigenes) alsEigeneMerken(text);
    if (basename(pfad) === name + PROJEKT_ENDUNG) {
      await sicherSchreiben(pfad, text, { sicherung: true });
      return { path: pfad, name };
    }
    const gewuenscht = join(dirname(pfad), name + PROJEKT_ENDUNG);
    if (await istDieselbe(pfad, gewuenscht)) {
      await sicherSchreiben(pfad, text, { sicherung: true });
      await dateiUmbenennen(pfad, gewuenscht);
      return { path: gewuenscht, name };
    }
    const ziel = await unterFreiemNamen(dirname(pfad), name, text);
    // Else one project would go on as two.
    await rm(pfad, { recursive: true, force: true, maxRetries: 8 }).catch(async (fehler) => {
      await wegraeumen(ziel);
      throw fehler;
    });
    return { path: ziel, name };
  });
}

/**
 * Whether another spelling of a name finds the same file, as "Urlaub" finds "urlaub" where letter case doesn't count.
 * Its folder tells: network folders give a file another number under each spelling.
 */
async function istDieselbe(pfad: string, anderer: string): Promise<boolean> {
  if (ohneSchreibweise(pfad) !== ohneSchreibweise(anderer) || !(await nachsehen(anderer))) return false;
  return !(await readdir(dirname(anderer))).includes(basename(anderer));
}

/** Puts a copy beside a project. */
export function duplizieren(pfad: string): Promise<{ path: string; name: string }> {
  return nacheinander(pfad, async () => {
    const { projekt } = await projektLesen(pfad);
    const alt =
      typeof projekt.name === 'string' && projekt.name ? projekt.name : basename(pfad, PROJEKT_ENDUNG);
    const name = sauberName(`${alt} Kopie`);
    return { path: await unterFreiemNamen(dirname(pfad), name, projekttext({ ...projekt, name })), name };
  });
}

/** Writes to the first free name, also when another program takes it at the same moment. */
async function unterFreiemNamen(ordner: string, name: string, text: string): Promise<string> {
  for (;;) {
    const ziel = await freierPfad(ordner, name);
    try {
      await neuSchreiben(ziel, text);
      return ziel;
    } catch (fehler) {
      if (fehlercode(fehler) !== 'EEXIST') throw fehler;
    }
  }
}
