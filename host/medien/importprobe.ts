import { basename } from 'node:path';
import type { Probeantwort } from '../../src/lib/medien/typen.ts';
import { lesbaresFoto } from './handyfoto.ts';
import { kachelbild } from './kachelbild.ts';
import { probe } from './probe.ts';

/**
 * What a file is, with the picture for its tile; fails only when the file can't be read. A photo that only phones read
 * gets a path in the given folder.
 */
export async function probeMitBild(datei: string, fotoordner: string): Promise<Probeantwort> {
  const path = await lesbaresFoto(datei, fotoordner);
  const ergebnis = await probe(path);
  const thumb = ergebnis.hasVideo ? await kachelbild(path, ergebnis) : null;
  return { ...ergebnis, thumb, path, name: basename(datei) };
}
