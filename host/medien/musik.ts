/*
 * Filters a folder's entries by extension, probes the sound files one after the other for their
 * length and sorts them by German collation.
 */
import { readdir } from 'node:fs/promises';
import { extname, join } from 'node:path';
import type { Musikeintrag } from '../../src/lib/medien/typen.ts';
import { AUDIO_EXT } from '../dateien/medienendungen.ts';
import { probe } from './probe.ts';

const NAMEN_HOECHSTENS = 400;

/** The sound files of a folder by name; empty when the folder can't be read. */
export async function musikListe(ordner: string): Promise<Musikeintrag[]> {
  const namen = await readdir(ordner).catch(() => []);
  const liste: Musikeintrag[] = [];
  // The limit counts all entries before the filter, so sound files behind the first 400 names are
  // left out.
  for (const name of namen.slice(0, NAMEN_HOECHSTENS)) {
    if (!AUDIO_EXT.includes(extname(name).slice(1).toLowerCase())) continue;
    const pfad = join(ordner, name);
    // A file that can't be probed stays in the list with length 0.
    const dauer = await probe(pfad).then(
      ({ duration }) => duration,
      () => 0,
    );
    liste.push({ pfad, name, dauer });
  }
  return liste.sort((a, b) => a.name.localeCompare(b.name, 'de'));
}
