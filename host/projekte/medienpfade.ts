import { existsSync, statSync } from 'node:fs';
import { dirname, isAbsolute, join, relative, resolve } from 'node:path';
import { istDatensatz } from '../hub/eingang.ts';

/** A project record as it lies in the file, before anyone has checked it. */
export type Rohprojekt = Record<string, unknown>;
export interface Rohmedium {
  path: string;
  relPfad?: unknown;
  name?: unknown;
  thumb?: unknown;
  proxy?: unknown;
  cacheV?: unknown;
}

/** The assets that name a file. */
export function medienMitPfad(projekt: Rohprojekt): Rohmedium[] {
  if (!istDatensatz(projekt.assets)) return [];
  return Object.values(projekt.assets).filter(
    (medium): medium is Rohmedium & Record<string, unknown> =>
      istDatensatz(medium) && typeof medium.path === 'string' && medium.path !== '',
  );
}

/**
 * Notes where each file lies as seen from the project, so that both can move together.
 * A missing file keeps its note: the old one may still lead to it.
 */
export function relPfadeSetzen(projekt: Rohprojekt, projektdatei: string): void {
  for (const medium of medienMitPfad(projekt)) {
    if (medium.relPfad && !existsSync(medium.path)) continue;
    const weg = relative(dirname(projektdatei), medium.path);
    if (weg && !isAbsolute(weg)) medium.relPfad = weg.replaceAll('\\', '/');
  }
}

const istDatei = (pfad: string) => statSync(pfad, { throwIfNoEntry: false })?.isFile() ?? false;

/** Finds media that moved with their project and gives how many were found again. */
export function neuVerknuepfen(projekt: Rohprojekt, projektdatei: string): number {
  const ordner = dirname(projektdatei);
  let gefunden = 0;
  for (const medium of medienMitPfad(projekt)) {
    if (existsSync(medium.path)) continue;
    // The path may come from Windows.
    const name = medium.path.replaceAll('\\', '/').split('/').pop() ?? '';
    const orte = [join(ordner, 'Medien', name), join(ordner, name)];
    if (typeof medium.relPfad === 'string' && medium.relPfad) orte.unshift(resolve(ordner, medium.relPfad));
    const neu = orte.find(istDatei);
    if (!neu) continue;
    medium.path = neu;
    medium.proxy = null;
    if (typeof medium.thumb === 'string' && !medium.thumb.startsWith('data:') && !existsSync(medium.thumb)) {
      medium.thumb = null;
      medium.cacheV = 0;
    }
    gefunden++;
  }
  return gefunden;
}
