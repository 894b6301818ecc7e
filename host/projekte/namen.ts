import { join } from 'node:path';
import { gekuerzt } from '../ablage/kuerzen.ts';
import { nachsehen } from '../dateien/nachsehen.ts';

export const PROJEKT_ENDUNG = '.velmoproj';

/** Bytes of a name; with its endings and a number behind it a file system still takes it. */
const HOECHSTENS = 180;

const kurz = (name: string): string => gekuerzt(name.trim(), HOECHSTENS).trim();

/** Name of an automatically saved project: letters and digits of any script, blank, "_" and "-". */
export const autoName = (name: string): string => kurz(name.replace(/[^\p{L}\p{N} _-]/gu, '')) || 'Projekt';

/** Name that the user gives a project; dots are his to use, but not alone. */
export function sauberName(name: string): string {
  const sauber = kurz(name.replace(/[^\p{L}\p{N} _.-]/gu, ''));
  return /[\p{L}\p{N}]/u.test(sauber) ? sauber : 'Projekt';
}

/** Name that the save dialog proposes: the part before a "/" would read as a folder. */
export const dialogName = (name: string): string =>
  kurz(name.replace(/[/\\:]+/g, '-').replace(/[*?"<>|]/g, '')) || 'Projekt';

/** Name of a packed folder, which has to survive other systems and clouds. */
export const packName = (name: string): string =>
  kurz(name.replace(/[^A-Za-z0-9_\-. äöüÄÖÜß]+/g, '_')) || 'Projekt';

/** The name, or the name with the first number from 2 upwards, that nothing in the folder has. */
export async function freierName(ordner: string, name: string, endung = ''): Promise<string> {
  for (let nummer = 1; ; nummer++) {
    const pfad = join(ordner, `${name}${nummer > 1 ? ` ${nummer}` : ''}${endung}`);
    if (!(await nachsehen(pfad))) return pfad;
  }
}

/** Free path of a project file. */
export const freierPfad = (ordner: string, name: string): Promise<string> =>
  freierName(ordner, name, PROJEKT_ENDUNG);
