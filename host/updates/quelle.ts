import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, readdir, rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import type { Einspielergebnis, Melder } from '../../src/lib/updates/typen.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { manifest, version } from '../fassung.ts';
import { austauschen } from './austausch.ts';
import { entpacke } from './entpacken.ts';
import { versuche } from './werkzeug.ts';

interface Lauf {
  melde: Melder;
  signal: AbortSignal;
}

/** Installs what a version needs and builds it; each has it. */
const VORBEREITEN = join('skripte', 'vorbereiten.mjs');

/**
 * Exchanges the source folder that the program runs from. The new version is first unpacked, given its libraries and
 * built beside the old one; only then the files change places. The replaced files stay in `.velmo/vorige` until the next
 * update, since the user may have changed them.
 */
export async function quelleEinspielen(
  zip: string,
  ordner: string,
  { melde, signal }: Lauf,
): Promise<Einspielergebnis> {
  const eigenes = join(ordner, '.velmo');
  const arbeit = await arbeitsordner(eigenes);
  try {
    melde('Update wird entpackt…', 20);
    const entpackt = join(arbeit, 'entpackt');
    await entpacke(zip, entpackt, signal);
    const neu = await findeQuelle(entpackt);
    if (!neu) throw new Error('In dieser ZIP-Datei steckt kein Velmo.');
    await rm(join(neu, 'node_modules'), { recursive: true, force: true });

    melde('Neue Fassung wird vorbereitet…', 40);
    await vorbereiten(neu, signal);

    melde('Dateien werden ausgetauscht…', 60);
    signal.throwIfAborted();
    await bautenUebernehmen(join(neu, 'dist'), join(ordner, 'dist'));
    const alt = await austauschen(ordner, neu, arbeit);

    melde('Aufräumen…', 85);
    await aufheben(alt, join(eigenes, 'vorige'));
  } finally {
    await rm(arbeit, { recursive: true, force: true, maxRetries: 5 }).catch(() => {});
  }
  const jetzt = version(ordner);
  melde('Fertig.', 100);
  return { art: 'quelle', neustart: false, version: jetzt };
}

/** A new folder beside the program's files: only on their drive can they change places by renames. */
async function arbeitsordner(eigenes: string): Promise<string> {
  try {
    await mkdir(eigenes, { recursive: true });
    return await mkdtemp(join(eigenes, 'update-'));
  } catch (fehler) {
    throw new Error(
      `Velmo kann in seinem eigenen Ordner nichts ändern: ${fehlertext(fehler)} Spiel das Update mit dem Benutzerkonto ein, mit dem Velmo dorthin kam.`,
      { cause: fehler },
    );
  }
}

/** The folder of the new version: the unpacked one or one in it. */
async function findeQuelle(ordner: string): Promise<string | null> {
  const namen = await readdir(ordner, { withFileTypes: true });
  const unterordner = namen.filter((eintrag) => eintrag.isDirectory()).map(({ name }) => join(ordner, name));
  const passt = (ort: string) => manifest(ort).name === 'velmo' && existsSync(join(ort, VORBEREITEN));
  return [ordner, ...unterordner].find(passt) ?? null;
}

async function vorbereiten(neu: string, signal: AbortSignal): Promise<void> {
  try {
    await versuche(process.execPath, [join(neu, VORBEREITEN)], { cwd: neu, signal });
  } catch (fehler) {
    signal.throwIfAborted();
    throw new Error(
      `Die neue Fassung lässt sich auf diesem Rechner nicht vorbereiten; deine bisherige bleibt, wie sie ist. Prüf die Internetverbindung und versuch es noch einmal.\n\n${fehlerworte(fehler)}`,
      { cause: fehler },
    );
  }
}

/** Builds are named by their sources, so the new one lies beside the one that is running. */
async function bautenUebernehmen(von: string, nach: string): Promise<void> {
  await mkdir(nach, { recursive: true });
  for (const name of await readdir(von))
    if (!existsSync(join(nach, name))) await rename(join(von, name), join(nach, name));
}

/** Keeps the replaced files in the place of those of the update before; the libraries can be fetched again. */
async function aufheben(alt: string, vorige: string): Promise<void> {
  await rm(join(alt, 'node_modules'), { recursive: true, force: true }).catch(() => {});
  await rm(vorige, { recursive: true, force: true }).catch(() => {});
  await rename(alt, vorige).catch(() => {});
}
