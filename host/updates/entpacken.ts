import { mkdir, readdir, readlink, rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import { keinPlatz } from '../ablage/fehlertext.ts';
import { liegtIn } from '../dateien/liegtin.ts';
import { versuche } from './werkzeug.ts';

type Versuch = Parameters<typeof versuche>;

const UNZIP_MIT_WARNUNGEN = 1;

const POWERSHELL =
  '$ErrorActionPreference="Stop";Expand-Archive -Force -LiteralPath $env:VELMO_ZIP -DestinationPath $env:VELMO_ZIEL';

/** The tools that may be there, the best first. */
function werkzeuge(zip: string, ziel: string): Versuch[] {
  const tar: Versuch = ['tar', ['-xf', zip, '-C', ziel]];
  if (process.platform === 'win32')
    return [
      tar,
      [
        'powershell.exe',
        ['-NoProfile', '-NonInteractive', '-Command', POWERSHELL],
        { umgebung: { VELMO_ZIP: zip, VELMO_ZIEL: ziel } },
      ],
    ];
  const unzip: Versuch = ['unzip', ['-oq', zip, '-d', ziel], { auchGut: [UNZIP_MIT_WARNUNGEN] }];
  return [
    unzip,
    tar,
    ...(process.platform === 'darwin' ? [['ditto', ['-x', '-k', zip, ziel]] as Versuch] : []),
  ];
}

/** Unpacks a zip into a folder of its own; nothing in it leads out of there. */
export async function entpacke(zip: string, ziel: string, signal?: AbortSignal): Promise<void> {
  const klagen: string[] = [];
  for (const [programm, argumente, wahl] of werkzeuge(zip, ziel)) {
    await rm(ziel, { recursive: true, force: true });
    await mkdir(ziel, { recursive: true });
    try {
      await versuche(programm, argumente, { ...wahl, signal });
      return await verweisePruefen(ziel);
    } catch (fehler) {
      signal?.throwIfAborted();
      if (fehler instanceof Verweisfehler || keinPlatz(fehler)) throw fehler;
      klagen.push(`${programm}: ${ersteZeile(fehler)?.replace(`${programm}: `, '')}`);
    }
  }
  throw new Error(
    `Entpacken fehlgeschlagen. ${klagen.join(' | ')}\n\nIst die Datei vollständig? Lade sie am besten noch einmal herunter.`,
  );
}

/** The first words about a failure; some tools begin with the name of the file. */
const ersteZeile = (fehler: unknown) =>
  fehlerworte(fehler)
    .split('\n')
    .map((zeile) => zeile.trim())
    .find((zeile) => zeile && !/^\[.*\]$/.test(zeile))
    ?.slice(0, 300);

class Verweisfehler extends Error {}

/** Through a link that leads out of the folder, later steps would change files of the user's. */
async function verweisePruefen(ordner: string): Promise<void> {
  for (const eintrag of await readdir(ordner, { recursive: true, withFileTypes: true })) {
    if (!eintrag.isSymbolicLink()) continue;
    const wohin = await readlink(join(eintrag.parentPath, eintrag.name));
    if (!liegtIn(resolve(eintrag.parentPath, wohin), ordner))
      throw new Verweisfehler(
        `In dieser ZIP-Datei führt „${eintrag.name}" an einen anderen Ort. Velmo rührt sie nicht an.`,
      );
  }
}
