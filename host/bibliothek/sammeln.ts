import { readdir } from 'node:fs/promises';
import { dirname, extname, join } from 'node:path';
import type { Bibliotheksart } from '../../src/lib/bibliothek/typen.ts';
import { nebeneinander } from '../auftraege/nebeneinander.ts';
import { AUDIO_EXT, HANDYFOTO_EXT, IMAGE_EXT, VIDEO_EXT } from '../dateien/medienendungen.ts';
import { istLaufwerk, nachsehen } from '../dateien/nachsehen.ts';

const TIEFE = 6;
const HOECHSTENS = 20_000;
/** More would only stand in line, where a slow drive lets their time run out. */
const ZUGLEICH = 16;

const ARTEN = new Map<string, Bibliotheksart>([
  ...VIDEO_EXT.map((endung) => [endung, 'video'] as const),
  ...AUDIO_EXT.map((endung) => [endung, 'audio'] as const),
  ...[...IMAGE_EXT, ...HANDYFOTO_EXT].map((endung) => [endung, 'image'] as const),
]);

/** A media file as it lies on the disk. */
export interface Fund {
  pfad: string;
  bytes: number;
  mtime: number;
  art: Bibliotheksart;
  wurzel: string;
}

/** What a walk through the folders found. */
export interface Sammlung {
  /** Each file once, by its path. */
  funde: Map<string, Fund>;
  /** Folders and files that couldn't be looked at, such as those of a drive that isn't connected. */
  unerreicht: string[];
}

/** Finds the media files of some folders. Where one lies in another, a file belongs to the first that leads to it. */
export async function mediendateienSammeln(
  wurzeln: readonly string[],
  signal: AbortSignal,
): Promise<Sammlung> {
  const sammlung: Sammlung = { funde: new Map(), unerreicht: [] };
  const { funde, unerreicht } = sammlung;

  async function ordnerLesen(wurzel: string, ordner: string, tiefe: number, grenze: number): Promise<void> {
    if (tiefe > TIEFE || funde.size > grenze) return;
    const eintraege = signal.aborted ? null : await inhalt(ordner);
    if (!eintraege) {
      if (signal.aborted || !(await istGeloescht(ordner))) unerreicht.push(ordner);
      return;
    }
    // An unplugged drive may leave its empty folder behind.
    if (eintraege.length === 0 && istLaufwerk(ordner)) unerreicht.push(ordner);
    const sichtbar = eintraege.filter(({ name }) => !name.startsWith('.'));
    const dateien = sichtbar.flatMap((eintrag) => {
      const art = eintrag.isFile() && ARTEN.get(extname(eintrag.name).slice(1).toLowerCase());
      const pfad = join(ordner, eintrag.name);
      return art && !funde.has(pfad) ? [{ pfad, art }] : [];
    });
    const staende = new Map<string, Pick<Fund, 'bytes' | 'mtime'>>();
    await nebeneinander(dateien, ZUGLEICH, async ({ pfad }) => {
      try {
        const stand = await nachsehen(pfad);
        if (stand) staende.set(pfad, { bytes: stand.size, mtime: Math.round(stand.mtimeMs) });
      } catch {
        unerreicht.push(pfad);
      }
    });
    for (const { pfad, art } of dateien) {
      const stand = staende.get(pfad);
      if (stand) funde.set(pfad, { pfad, ...stand, art, wurzel });
    }
    for (const eintrag of sichtbar)
      if (eintrag.isDirectory()) await ordnerLesen(wurzel, join(ordner, eintrag.name), tiefe + 1, grenze);
  }

  for (const wurzel of wurzeln) await ordnerLesen(wurzel, wurzel, 0, funde.size + HOECHSTENS);
  return sammlung;
}

/** What lies in a folder; null when nobody can tell. */
async function inhalt(ordner: string) {
  try {
    return (await nachsehen(ordner)) ? await readdir(ordner, { withFileTypes: true }) : null;
  } catch {
    return null;
  }
}

/** Whether a folder is gone for good, and not only away with its drive. */
async function istGeloescht(ordner: string): Promise<boolean> {
  try {
    return !istLaufwerk(ordner) && !(await nachsehen(ordner)) && (await nachsehen(dirname(ordner))) !== null;
  } catch {
    return false;
  }
}
