import { readdir } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import { ORDNER_HOECHSTENS, type Ordnerinhalt } from '../../src/lib/medien/ordnerinhalt.ts';
import { istUntertiteldatei } from '../../src/lib/untertitel/datei.ts';
import { istMedium } from './istmedium.ts';
import { AUDIO_EXT, IMAGE_EXT, VIDEO_EXT } from './medienendungen.ts';

const TIEFE = 4;
const UEBLICHE = new Set([...VIDEO_EXT, ...AUDIO_EXT, ...IMAGE_EXT]);
// "Clip 2" comes before "Clip 10", as people count.
const ordnung = new Intl.Collator('de', { numeric: true });

/** The media files of a folder and its sub-folders, in the order in which a person would read them. */
export async function importOrdnerLesen(ordner: string): Promise<Ordnerinhalt> {
  const dateien: string[] = [];
  const untertitel: string[] = [];
  await sammeln(ordner, 0, dateien, untertitel);
  const mehr = dateien.length > ORDNER_HOECHSTENS;
  return {
    name: basename(ordner),
    dateien: dateien.slice(0, ORDNER_HOECHSTENS),
    ...(mehr && { mehr }),
    ...(untertitel.length > 0 && { untertitel }),
  };
}

async function sammeln(
  ordner: string,
  tiefe: number,
  dateien: string[],
  untertitel: string[],
): Promise<void> {
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  for (const eintrag of eintraege.sort((a, b) => ordnung.compare(a.name, b.name))) {
    if (dateien.length > ORDNER_HOECHSTENS) return;
    if (eintrag.name.startsWith('.')) continue;
    const pfad = join(ordner, eintrag.name);
    if (eintrag.isDirectory()) {
      if (tiefe < TIEFE) await sammeln(pfad, tiefe + 1, dateien, untertitel);
    } else if (istUntertiteldatei(pfad)) untertitel.push(pfad);
    else if (UEBLICHE.has(extname(eintrag.name).slice(1).toLowerCase()) || (await istMedium(pfad)))
      dateien.push(pfad);
  }
}
