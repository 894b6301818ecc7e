import { alsDateiname } from '../../src/lib/medien/dateiname.ts';
import { freierName } from '../dateien/freiername.ts';

export const PROJEKT_ENDUNG = '.velmoproj';

/** Name of an automatically saved project: letters and digits of any script, blank, "_" and "-". */
export const autoName = (name: string): string =>
  alsDateiname(name, { ohne: /[^\p{L}\p{N} _-]/gu }) || 'Projekt';

/** Name that the user gives a project; dots are his to use, but not alone. */
export function sauberName(name: string): string {
  const sauber = alsDateiname(name, { ohne: /[^\p{L}\p{N} _.-]/gu });
  return /[\p{L}\p{N}]/u.test(sauber) ? sauber : 'Projekt';
}

/** Name that the save dialog proposes: the part before a "/" would read as a folder. */
export const dialogName = (name: string): string => alsDateiname(name.replace(/[/\\:]+/g, '-')) || 'Projekt';

/** Name of a packed folder, which has to survive other systems and clouds. */
export const packName = (name: string): string =>
  alsDateiname(name, { ohne: /[^A-Za-z0-9_\-. äöüÄÖÜß]+/g, ersatz: '_' }) || 'Projekt';

/** Free path of a project's file or folder: the name, or with the first number from 2 upwards. */
export const freierPfad = (ordner: string, name: string, endung = PROJEKT_ENDUNG): Promise<string> =>
  freierName(ordner, name, endung, { nummeriert: (nummer) => ` ${nummer}` });
