import { basename } from 'node:path';
import type { Probeantwort } from '../../src/lib/medien/typen.ts';
import { kachelbild } from './kachelbild.ts';
import { lesbareDatei } from './lesbar.ts';
import { probe } from './probe.ts';

/**
 * What a file is, with the picture for its tile; fails only when the file can't be read. What only few programs
 * read gets a path in the given folder.
 */
export async function probeMitBild(datei: string, ordner: string): Promise<Probeantwort> {
  const path = await lesbareDatei(datei, ordner);
  const ergebnis = await probe(path);
  const thumb = ergebnis.hasVideo ? await kachelbild(path, ergebnis) : null;
  return { ...ergebnis, thumb, path, name: basename(datei) };
}
