import type { Stats } from 'node:fs';
import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { Aufraeumbericht } from '../../src/lib/medien/typen.ts';
import { freierPlatz } from '../dateien/freierplatz.ts';
import { BLEIBT_FREI } from '../dateien/platzwache.ts';
import { cacheDir, istArbeitskopie, istHalb } from './cache.ts';

/** A file used within this time most likely belongs to the open project or is being written. */
const JUNG_MS = 60_000;
/** Trimming just below the limit would only trim again at the next preview. */
const ZIEL = 0.9;
const ABSTAND_MS = 60_000;
/** Folders of exports and other runs. */
const GEHOERT_EINEM_LAUF = /^(export|lauf)-/;

/** What was used within this time before the last working copy belongs to the last projects. */
const LETZTE_PROJEKTE_MS = 30 * 24 * 3_600_000;

/** Sound that speech recognition has heard: as large as a copy, and soon made anew. */
const ROHTON = /\.raw$/;

/** Files that somebody still needs, by who that is. */
const gebraucht = new Map<string, ReadonlySet<string>>();

/** Keeps files from the trim until the same caller names others, or none. */
export function cacheSchonen(wer: string, pfade: readonly string[]): void {
  if (pfade.length > 0) gebraucht.set(wer, new Set(pfade));
  else gebraucht.delete(wer);
}

const wirdGebraucht = (pfad: string) => [...gebraucht.values()].some((pfade) => pfade.has(pfad));

/** When a file was used last. A time that is still to come is that of a clock that was wrong, and tells nothing. */
function benutzt({ mtimeMs, atimeMs }: Stats): number {
  const zuletzt = Math.max(mtimeMs, atimeMs);
  return zuletzt > Date.now() + JUNG_MS ? 0 : zuletzt;
}

/** All files of the cache, but those that have been drawn for an export: they go with it. */
async function dateien(ordner: string): Promise<{ pfad: string; bytes: number; benutzt: number }[]> {
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  const staende = await Promise.all(
    eintraege.map(async (eintrag) => {
      const pfad = join(ordner, eintrag.name);
      if (eintrag.isDirectory()) return GEHOERT_EINEM_LAUF.test(eintrag.name) ? [] : dateien(pfad);
      const stand = await stat(pfad).catch(() => null);
      if (!stand?.isFile()) return [];
      return { pfad, bytes: stand.size, benutzt: benutzt(stand) };
    }),
  );
  return staende.flat();
}

/**
 * Deletes the least recently used files of the cache folder once they exceed the limit in bytes or fill the drive;
 * never what is in use.
 */
export async function cacheAufraeumen(
  grenze: number,
  jungMs = JUNG_MS,
  ordner = cacheDir(),
  geschont: ReadonlySet<string> = new Set(),
): Promise<Aufraeumbericht> {
  const liste = await dateien(ordner);
  const vorher = liste.reduce((summe, { bytes }) => summe + bytes, 0);
  const bericht = { vorher, nachher: vorher, geloescht: 0 };
  const erlaubt = Math.max(0, Math.min(grenze, vorher + (await freierPlatz(ordner)) - BLEIBT_FREI));
  if (vorher <= erlaubt) return bericht;

  const ziel = Math.floor(erlaubt * ZIEL);
  const juengste = Date.now() - jungMs;
  for (const { pfad, bytes, benutzt } of liste.sort((a, b) => a.benutzt - b.benutzt)) {
    if (bericht.nachher <= ziel || benutzt > juengste) break;
    if (geschont.has(pfad) || wirdGebraucht(pfad)) continue;
    const weg = await rm(pfad).then(
      () => true,
      () => false,
    );
    if (!weg) continue;
    bericht.nachher -= bytes;
    bericht.geloescht += 1;
  }
  return bericht;
}

/**
 * Keeps the cache folder below a limit. The previews of the last projects stay: deleting them frees hardly any room, and
 * while a drive is unplugged nobody could make them anew. With `kopien` their working copies stay, too.
 */
export async function cacheBegrenzen(grenze: number, kopien = false): Promise<Aufraeumbericht> {
  const nuetzliche = (await dateien(cacheDir())).filter(({ pfad }) => !istHalb(pfad) && !ROHTON.test(pfad));
  const gespielte = nuetzliche.filter(({ pfad }) => istArbeitskopie(pfad));
  const letzte = Math.max(0, ...(gespielte.length ? gespielte : nuetzliche).map(({ benutzt }) => benutzt));
  const gebrauchte = nuetzliche.filter(
    ({ pfad, benutzt }) => benutzt > letzte - LETZTE_PROJEKTE_MS && (kopien || !istArbeitskopie(pfad)),
  );
  return cacheAufraeumen(grenze, JUNG_MS, cacheDir(), new Set(gebrauchte.map(({ pfad }) => pfad)));
}

/** On a clock that nobody can set back. */
let zuletzt = Number.NEGATIVE_INFINITY;

/** The same at most once a minute, for work that fills the folder; null when it did not run. */
export async function cacheVielleichtAufraeumen(
  grenze: () => Promise<number>,
): Promise<Aufraeumbericht | null> {
  if (performance.now() - zuletzt < ABSTAND_MS) return null;
  zuletzt = performance.now();
  return cacheBegrenzen(await grenze()).catch(() => null);
}
