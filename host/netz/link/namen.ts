import { join } from 'node:path';
import { gekuerzt } from '../../ablage/kuerzen.ts';
import { nachsehen } from '../../dateien/nachsehen.ts';

const ZEICHEN_HOECHSTENS = 110;
/** File systems take 255; a number and an ending come behind the name. */
const BYTES_HOECHSTENS = 230;
const NUMMER_HOECHSTENS = 999;

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
const VERBOTEN = /[\\/:*?"<>|\u0000-\u001f]/g;
/** Names of devices, which Windows takes for them whatever stands behind the dot. */
const GERAETE = /^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i;

function saeubern(text: string): string {
  const sauber = text
    .normalize('NFC')
    .replace(VERBOTEN, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^[. ]+|[. ]+$/g, '')
    .replace(GERAETE, '_$1');
  const kurz = sauber.slice(0, ZEICHEN_HOECHSTENS).replace(/[\ud800-\udbff]$/, '');
  return gekuerzt(kurz, BYTES_HOECHSTENS).replace(/[. ]+$/, '');
}

/** A file name that every system takes; `notfall` stands in where nothing of the title is left. */
export const dateiname = (titel: string, notfall: string): string =>
  saeubern(titel) || saeubern(notfall) || 'Import';

/** A path in the folder that no file has: the name, or with " (2)" and so on behind it. */
export async function freierName(ordner: string, basis: string, endung: string): Promise<string> {
  for (let nummer = 1; nummer <= NUMMER_HOECHSTENS; nummer++) {
    const pfad = join(ordner, `${basis}${nummer > 1 ? ` (${nummer})` : ''}${endung}`);
    if (!(await nachsehen(pfad))) return pfad;
  }
  return join(ordner, `${basis} ${Date.now()}${endung}`);
}
