import { join } from 'node:path';
import { nachsehen } from './nachsehen.ts';

const NUMMER_HOECHSTENS = 999;

interface Namenssuche {
  /** How a number stands behind the name. */
  nummeriert?: (nummer: number) => string;
  /** Whether somebody has the path; otherwise the disk knows. */
  belegt?: (pfad: string) => unknown;
}

/** A path in the folder that nobody has: the name, or with " (2)" and so on behind it. */
export async function freierName(
  ordner: string,
  basis: string,
  endung = '',
  { nummeriert = (nummer) => ` (${nummer})`, belegt = nachsehen }: Namenssuche = {},
): Promise<string> {
  for (let nummer = 1; nummer <= NUMMER_HOECHSTENS; nummer++) {
    const pfad = join(ordner, `${basis}${nummer > 1 ? nummeriert(nummer) : ''}${endung}`);
    if (!(await belegt(pfad))) return pfad;
  }
  return join(ordner, `${basis} ${Date.now()}${endung}`);
}
