import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { access, constants, mkdir, readdir, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { abgebrochenesZuruecklegen } from '../../skripte/zuruecklegen.mjs';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import type { Einspielergebnis, Einspiellauf } from '../../src/lib/updates/typen.ts';
import { fehlertext, keinPlatz } from '../ablage/fehlertext.ts';
import { resteEntfernen, wegraeumen, werkordner } from '../ablage/reste.ts';
import { liegtIn } from '../dateien/liegtin.ts';
import { manifest, version } from '../fassung.ts';
import { austauschen, tauschnamen } from './austausch.ts';
import { entpacke } from './entpacken.ts';
import { versuche } from './werkzeug.ts';

/** Beginning of the name of a running update's folder. */
const ARBEIT = 'update-';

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
  { melde, signal }: Einspiellauf,
): Promise<Einspielergebnis> {
  const eigenes = join(ordner, '.velmo');
  const arbeit = await arbeitsordner(ordner);
  try {
    // An earlier update may have lost its drive in the middle.
    await abgebrochenesZuruecklegen(ordner);
    melde('Update wird entpackt…', 20);
    const entpackt = join(arbeit, 'entpackt');
    await entpacke(zip, entpackt, signal);
    const neu = await findeQuelle(entpackt);
    if (!neu) throw new Error('In dieser ZIP-Datei steckt kein Velmo.');
    await eigeneAenderungenPruefen(ordner, await tauschnamen(neu));
    // Packages of the machine that packed the zip may not run here.
    await rm(join(neu, 'node_modules'), { recursive: true, force: true });

    melde('Neue Fassung wird vorbereitet, das kann ein paar Minuten dauern…', 40);
    await vorbereiten(neu, signal);

    melde('Dateien werden ausgetauscht…', 60);
    signal.throwIfAborted();
    await bautenUebernehmen(join(neu, 'dist'), join(ordner, 'dist'));
    await paketeBereitlegen(join(neu, 'node_modules'), join(eigenes, 'pakete'));
    const alt = await austauschen(ordner, neu, arbeit);

    melde('Aufräumen…', 85);
    await aufheben(alt, join(eigenes, 'vorige'));
  } finally {
    await wegraeumen(arbeit);
  }
  const jetzt = version(ordner);
  melde('Fertig.', 100);
  return { art: 'quelle', neustart: false, version: jetzt };
}

/** A new folder beside the program's files: only on their drive can they change places by renames. */
async function arbeitsordner(ordner: string): Promise<string> {
  const eigenes = join(ordner, '.velmo');
  try {
    await access(ordner, constants.W_OK);
    await mkdir(eigenes, { recursive: true });
    await resteEntfernen(eigenes, (name) => name.startsWith(ARBEIT));
    return await werkordner(eigenes, ARBEIT);
  } catch (fehler) {
    if (keinPlatz(fehler)) throw fehler;
    throw new Error(
      `Velmo kann in seinem eigenen Ordner nichts ändern: ${fehlertext(fehler)} Spiel das Update mit dem Benutzerkonto ein, das Velmo installiert hat.`,
      { cause: fehler },
    );
  }
}

/** Changes that are in no commit yet would be gone from a developer's work tree. */
async function eigeneAenderungenPruefen(ordner: string, namen: string[]): Promise<void> {
  if (!existsSync(join(ordner, '.git'))) return;
  const ausgabe = await promisify(execFile)(
    'git',
    ['--no-optional-locks', 'status', '--porcelain', '-z', '--no-renames', '--untracked-files=all'],
    // A repository further up is not about the program.
    { cwd: ordner, env: { ...process.env, GIT_CEILING_DIRECTORIES: dirname(ordner) } },
  ).then(
    ({ stdout }) => stdout,
    // Without Git nobody works on the code here.
    () => '',
  );
  const geaendert = ausgabe
    .split('\0')
    .map((zeile) => zeile.slice(3))
    .filter((pfad) => namen.includes(pfad.split('/')[0]!));
  if (geaendert.length === 0) return;
  const genannt = geaendert.slice(0, 3).join(', ') + (geaendert.length > 3 ? ' …' : '');
  throw new Error(
    `Im Programmordner liegen Änderungen, die noch in keinem Commit stehen: ${genannt}. Sichere sie mit Git und spiel das Update dann ein.`,
  );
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
    await access(join(neu, 'dist'));
  } catch (fehler) {
    signal.throwIfAborted();
    if (keinPlatz(fehler)) throw fehler;
    throw new Error(
      `Die neue Fassung lässt sich auf diesem Rechner nicht vorbereiten; deine bisherige bleibt, wie sie ist. Prüf die Internetverbindung und versuch es noch einmal.\n\n${fehlerworte(fehler).split('\n').slice(0, 4).join('\n')}`,
      { cause: fehler },
    );
  }
}

/** Builds are named by their sources, so the new one lies beside the one that is running. */
async function bautenUebernehmen(von: string, nach: string): Promise<void> {
  await mkdir(nach, { recursive: true });
  await resteEntfernen(nach, (name) => !liegtIn(process.argv[1] ?? '', join(nach, name)));
  for (const name of await readdir(von))
    if (!existsSync(join(nach, name))) await umbenennen(join(von, name), join(nach, name));
}

/** Packages that the old version doesn't have. The next start takes them in, since this one still uses the old ones. */
async function paketeBereitlegen(neue: string, ort: string): Promise<void> {
  await rm(ort, { recursive: true, force: true });
  if (existsSync(neue)) await umbenennen(neue, ort);
}

/** Keeps the replaced files in the place of those of the update before. */
async function aufheben(alt: string, vorige: string): Promise<void> {
  await rm(vorige, { recursive: true, force: true }).catch(() => {});
  await umbenennen(alt, vorige).catch(() => {});
}
