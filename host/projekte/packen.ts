import { mkdir } from 'node:fs/promises';
import { basename, join, parse, resolve } from 'node:path';
import type { Wunsch } from '../../src/lib/arbeit.ts';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { ohneSchreibweise } from '../../src/lib/medien/dateiname.ts';
import { fehlercode } from '../ablage/fehlertext.ts';
import { kopieren } from '../ablage/kopieren.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { sicherSchreiben } from '../ablage/schreiben.ts';
import { freierName } from '../dateien/freiername.ts';
import { groessePruefen } from '../dateien/freierplatz.ts';
import { istMedium } from '../dateien/istmedium.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { projekttext, type Rohprojekt } from './medienpfade.ts';
import { freierPfad, PROJEKT_ENDUNG, packName } from './namen.ts';

/** What came of it: where the copy lies, how many files it has, and how many were missing. */
export interface Packung {
  ordner: string;
  projektDatei: string;
  dateien: number;
  fehlt: number;
  bytes: number;
}

/** The file that is being copied. */
export interface Packstand {
  nr: number;
  von: number;
  name: string;
}

/** Copies a project with all its media into one new folder that can move anywhere. */
export async function packen(
  projekt: Rohprojekt,
  zielordner: string,
  wunsch: Wunsch<Packstand> = {},
): Promise<Packung> {
  const name = packName(typeof projekt.name === 'string' ? projekt.name : '');
  const ordner = await neuerOrdner(zielordner, name);
  try {
    return await hineinkopieren(projekt, ordner, name, wunsch);
  } catch (fehler) {
    // Half a copy would take the room that may just have run out, and pass for a whole one.
    await wegraeumen(ordner);
    throw fehler;
  }
}

async function hineinkopieren(
  projekt: Rohprojekt,
  ordner: string,
  name: string,
  { signal, melden }: Wunsch<Packstand>,
): Promise<Packung> {
  const medienordner = join(ordner, 'Medien');
  await mkdir(medienordner);

  const kopie = structuredClone(projekt);
  const medien = istDatensatz(kopie.assets) ? Object.values(kopie.assets).filter(istDatensatz) : [];
  const namen = new Map<string, string>();
  const vergeben = new Set<string>();
  let fehlt = 0;
  let bytes = 0;

  for (const [index, medium] of medien.entries()) {
    signal?.throwIfAborted();
    melden?.({ nr: index + 1, von: medien.length, name: String(medium.name ?? '') });
    const quelle = typeof medium.path === 'string' && medium.path ? resolve(medium.path) : '';
    const stand = quelle ? await nachsehen(quelle) : null;
    if (!stand?.isFile() || !(await istMedium(quelle))) {
      fehlt++;
      continue;
    }
    let ziel = namen.get(quelle);
    if (!ziel) {
      ziel = await unbenutzt(basename(quelle), vergeben);
      await groessePruefen(medienordner, stand.size);
      await kopieren(quelle, join(medienordner, ziel), { signal });
      namen.set(quelle, ziel);
      vergeben.add(ohneSchreibweise(ziel));
      bytes += stand.size;
    }
    medium.path = join(medienordner, ziel);
    medium.relPfad = `Medien/${ziel}`;
  }

  kopie.filePath = null;
  const projektDatei = join(ordner, name + PROJEKT_ENDUNG);
  await sicherSchreiben(projektDatei, projekttext(kopie));
  return { ordner, projektDatei, dateien: namen.size, fehlt, bytes };
}

/** Creates the folder in the same step that claims its name, so that two packs never share one. */
async function neuerOrdner(ziel: string, name: string): Promise<string> {
  for (;;) {
    const ordner = await freierPfad(ziel, name, '');
    try {
      await mkdir(ordner);
      return ordner;
    } catch (fehler) {
      if (fehlercode(fehler) !== 'EEXIST') throw fehler;
    }
  }
}

function unbenutzt(name: string, vergeben: Set<string>): Promise<string> {
  const { name: stamm, ext } = parse(name);
  return freierName('', stamm, ext, { belegt: (eine) => vergeben.has(ohneSchreibweise(eine)) });
}
