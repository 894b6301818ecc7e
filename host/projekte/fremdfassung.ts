import { createHash } from 'node:crypto';
import type { BigIntStats } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';

/** Marks of the project files that this program has last read or written; the oldest go first. */
const eigene = new Set<string>();
const HOECHSTENS = 200;

function eintragen(marke: string): void {
  eigene.delete(marke);
  eigene.add(marke);
  const [aelteste] = eigene;
  if (aelteste && eigene.size > HOECHSTENS) eigene.delete(aelteste);
}

const abdruck = (text: string): string => createHash('sha256').update(text).digest('base64');
/** Tells a file that nobody has touched without reading it. */
const ausweis = ({ dev, ino, size, mtimeNs }: BigIntStats): string => [dev, ino, size, mtimeNs].join(' ');

/** Notes the text of a project file that the editor goes on from, before it is written or after it was read. */
export const alsEigeneMerken = (text: string): void => eintragen(abdruck(text));

/** Whether a text is one that this program has read or written itself. */
export const istEigene = (text: string): boolean => eigene.has(abdruck(text));

/**
 * Whether a project file holds what this program has never seen: another computer's version, which a shared folder
 * or a service that syncs has put there. A new date alone doesn't count.
 */
export async function istFremd(pfad: string): Promise<boolean> {
  const stand = await stat(pfad, { bigint: true }).catch(() => null);
  if (!stand?.isFile() || eigene.has(ausweis(stand))) return false;
  const inhalt = await readFile(pfad, 'utf8').catch(() => null);
  if (inhalt !== null && !eigene.has(abdruck(inhalt))) return true;
  eintragen(ausweis(stand));
  return false;
}
