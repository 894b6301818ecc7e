import { dirname, isAbsolute, join, relative } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { fehlende } from '../dateien/fehlende.ts';
import { istMedium } from '../dateien/istmedium.ts';
import { kurzNachsehen, vermutlichDa } from '../dateien/nachsehen.ts';

/** A project record as it lies in the file, before anyone has checked it. */
export type Rohprojekt = Record<string, unknown>;

/** The same as text; readable by people and by comparing tools. */
export const projekttext = (projekt: Rohprojekt): string => JSON.stringify(projekt, null, 2);

/** An asset as it lies in the file; only its path has been checked. */
export interface Rohmedium {
  path: string;
  relPfad?: unknown;
  name?: unknown;
  kind?: unknown;
  thumb?: unknown;
  proxy?: unknown;
  cacheV?: unknown;
  sizeBytes?: unknown;
}

/** The assets that name a file. */
export function medienMitPfad(projekt: Rohprojekt): Rohmedium[] {
  if (!istDatensatz(projekt.assets)) return [];
  return Object.values(projekt.assets).filter(
    (medium): medium is Rohmedium & Record<string, unknown> =>
      istDatensatz(medium) && typeof medium.path === 'string' && medium.path !== '',
  );
}

/** Where a file and its project lay when its note was last right. Its record stays the same from save to save. */
const vermerkt = new WeakMap<Rohmedium, string>();

/**
 * Notes where each file lies as seen from the project, so that both can move together.
 * A missing file keeps its note: the old one may still lead to it.
 */
export async function relPfadeSetzen(projekt: Rohprojekt, projektdatei: string): Promise<void> {
  const ordner = dirname(projektdatei);
  const lage = ({ path }: Rohmedium) => `${ordner}\n${path}`;
  await Promise.all(
    medienMitPfad(projekt).map(async (medium) => {
      // A path of another system says nothing here.
      if (vermerkt.get(medium) === lage(medium) || !isAbsolute(medium.path)) return;
      const weg = relative(ordner, medium.path).replaceAll('\\', '/');
      if (!weg || isAbsolute(weg)) return;
      if (medium.relPfad && weg !== medium.relPfad && !(await kurzNachsehen(medium.path))) return;
      medium.relPfad = weg;
      vermerkt.set(medium, lage(medium));
    }),
  );
}

/** Finds media that moved with their project and gives how many were found again. */
export async function neuVerknuepfen(projekt: Rohprojekt, projektdatei: string): Promise<number> {
  const medien = medienMitPfad(projekt);
  const ordner = dirname(projektdatei);
  const fort = await fehlende(medien.map(({ path }) => path));
  const gefunden = await Promise.all(
    medien.map(async (medium) => {
      const gesucht = fort.has(medium.path) || (await istVertauscht(medium, ordner));
      const neu = gesucht && (await umgezogen(medium, ordner));
      if (!neu) return false;
      medium.path = neu;
      medium.proxy = null;
      const { thumb } = medium;
      if (typeof thumb === 'string' && !thumb.startsWith('data:') && !(await vermutlichDa(thumb))) {
        medium.thumb = null;
        medium.cacheV = 0;
      }
      return true;
    }),
  );
  return gefunden.filter(Boolean).length;
}

/**
 * Whether another file lies at the old path of one that may have come along with its project: sticks and cards use their
 * names again.
 */
async function istVertauscht({ path, relPfad, sizeBytes }: Rohmedium, ordner: string): Promise<boolean> {
  if (!sizeBytes || typeof relPfad !== 'string' || join(ordner, relPfad) === path) return false;
  const dort = await kurzNachsehen(path);
  return !!dort && dort.size !== sizeBytes;
}

/** Where a missing file lies now: at its old place as seen from the project, or beside the project. */
async function umgezogen({ path, relPfad, sizeBytes }: Rohmedium, ordner: string): Promise<string | null> {
  // The path may come from Windows.
  const name = path.replaceAll('\\', '/').split('/').pop() ?? '';
  const orte = [join(ordner, 'Medien', name), join(ordner, name)];
  if (typeof relPfad === 'string' && relPfad) orte.unshift(join(ordner, relPfad));
  for (const ort of orte) {
    const datei = await kurzNachsehen(ort);
    // Cameras give their files the same names over and over.
    if (datei?.isFile() && (!sizeBytes || datei.size === sizeBytes) && (await istMedium(ort))) return ort;
  }
  return null;
}
