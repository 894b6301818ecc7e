/*
 * Walks a folder tree, picks the font files by ending and size, and groups them into families. The
 * files are never opened: family, weight and slope come from the file name through `deuten`. One
 * array passes through the whole walk, which both collects the results and serves as the count for
 * the limit.
 */
import { readdir, stat } from 'node:fs/promises';
import { extname, join } from 'node:path';
import type { Schriftfamilie, Schriftschnitt } from '../../src/lib/schriften/typen.ts';
import { deuten } from './dateiname.ts';

const ENDUNGEN = new Set(['.ttf', '.otf', '.woff2', '.woff', '.ttc']);
/** Smaller files hold no font. */
const MINDESTENS = 1024;
/**
 * The chosen folder has depth 0, so files six levels below it still count.
 */
const TIEFE = 6;
/**
 * Checked only before a folder is read, so one large folder can carry the total past it.
 */
const HOECHSTENS = 4000;

/** A font file with the family that its name tells. */
export type Schriftdatei = Schriftschnitt & { familie: string };

/** The font files of a folder and its sub-folders; what can't be read is left out. */
export async function sammeln(wurzel: string): Promise<Schriftdatei[]> {
  const dateien: Schriftdatei[] = [];
  await ordnerLesen(wurzel, 0, dateien);
  return dateien;
}

async function ordnerLesen(ordner: string, tiefe: number, dateien: Schriftdatei[]): Promise<void> {
  if (tiefe > TIEFE || dateien.length >= HOECHSTENS) return;
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  // A symbolic link isn't a directory here: one to a font file is followed by `stat` later, one to
  // a folder is never entered, so links can't make a loop.
  const schriften = eintraege.filter(
    (eintrag) => !eintrag.isDirectory() && ENDUNGEN.has(extname(eintrag.name).toLowerCase()),
  );
  const gelesen = await Promise.all(schriften.map(({ name }) => dateiLesen(join(ordner, name), name)));
  dateien.push(...gelesen.filter((datei) => datei !== null));
  // One after the other, so that each sub-folder sees the count that the earlier ones left.
  for (const eintrag of eintraege)
    if (eintrag.isDirectory()) await ordnerLesen(join(ordner, eintrag.name), tiefe + 1, dateien);
}

async function dateiLesen(datei: string, name: string): Promise<Schriftdatei | null> {
  const info = await stat(datei).catch(() => null);
  return info?.isFile() && info.size >= MINDESTENS
    ? { datei, name, groesse: info.size, ...deuten(name) }
    : null;
}

const nachName = new Intl.Collator('de');

/** Font files by family. */
export function buendeln(dateien: readonly Schriftdatei[]): Schriftfamilie[] {
  const familien = new Map<string, Schriftschnitt[]>();
  for (const { familie, ...schnitt } of dateien)
    familien.set(familie, [...(familien.get(familie) ?? []), schnitt]);
  return [...familien]
    .map(([familie, ungeordnet]) => {
      // Upright comes before italic at the same weight: 400, 400 italic, 700. `gewichte` below
      // relies on this order to come out ascending.
      const schnitte = ungeordnet.sort(
        (a, b) => a.gewicht - b.gewicht || Number(a.kursiv) - Number(b.kursiv),
      );
      return {
        familie,
        schnitte,
        gewichte: [...new Set(schnitte.map(({ gewicht }) => gewicht))],
        kursivDa: schnitte.some(({ kursiv }) => kursiv),
      };
    })
    .sort((a, b) => nachName.compare(a.familie, b.familie));
}
