import { basename } from 'node:path';
import type { Probeantwort } from '../../src/lib/medien/typen.ts';
import { kachelbild } from './kachelbild.ts';
import { probe } from './probe.ts';

/** What a file is, with the picture for its tile; fails only when the file can't be read. */
export async function probeMitBild(datei: string): Promise<Probeantwort> {
  const ergebnis = await probe(datei);
  const thumb = ergebnis.hasVideo ? await kachelbild(datei, ergebnis) : null;
  return { ...ergebnis, thumb, path: datei, name: basename(datei) };
}
