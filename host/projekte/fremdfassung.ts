import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';

/** Marks of the project files that this program has last read or written; the oldest go first. */
const eigene = new Set<string>();
const HOECHSTENS = 200;

const abdruck = (text: string): string => createHash('sha256').update(text).digest('base64');

/** Notes the text of a project file that the editor goes on from, before it is written or after it was read. */
export function alsEigeneMerken(text: string): void {
  const marke = abdruck(text);
  eigene.delete(marke);
  eigene.add(marke);
  const [aelteste] = eigene;
  if (aelteste && eigene.size > HOECHSTENS) eigene.delete(aelteste);
}

/** Whether a text is one that this program has read or written itself. */
export const istEigene = (text: string): boolean => eigene.has(abdruck(text));

/**
 * Whether a project file holds what this program has never seen: another computer's version, which a shared folder
 * or a service that syncs has put there. A new date alone doesn't count.
 */
export async function istFremd(pfad: string): Promise<boolean> {
  const inhalt = await readFile(pfad, 'utf8').catch(() => null);
  return inhalt !== null && !istEigene(inhalt);
}
