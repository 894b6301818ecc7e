import { join } from 'node:path';
import { nachsehen } from '../dateien/nachsehen.ts';

export const PROJEKT_ENDUNG = '.velmoproj';

/** Name of an automatically saved project: letters and digits of any script, blank, "_" and "-". */
export const autoName = (name: string): string => name.replace(/[^\p{L}\p{N} _-]/gu, '').trim() || 'Projekt';

/** Name that the user gives a project; dots are his to use, but not alone. */
export function sauberName(name: string): string {
  const sauber = name.replace(/[^\p{L}\p{N} _.-]/gu, '').trim();
  return /[\p{L}\p{N}]/u.test(sauber) ? sauber : 'Projekt';
}

/** Name that the save dialog proposes: the part before a "/" would read as a folder. */
export const dialogName = (name: string): string =>
  name
    .replace(/[/\\:]+/g, '-')
    .replace(/[*?"<>|]/g, '')
    .trim() || 'Projekt';

/** Name of a packed folder, which has to survive other systems and clouds. */
export const packName = (name: string): string =>
  name.replace(/[^A-Za-z0-9_\-. äöüÄÖÜß]+/g, '_').trim() || 'Projekt';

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
