// Builds pages, bridge script and host into a folder named by the state of the sources.
// A finished build never changes, so several programs can run from several states at once.
import { createHash, randomUUID } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { aufgeben, schreibhilfe } from './aufgeben.mjs';
import { quellcommit } from './stand.mjs';
import { umbenennen } from './umbenennen.mjs';

const ordner = join(import.meta.dirname, '..');
const ablage = join(ordner, 'dist');
const ALT_MS = 60 * 60_000;
const TEIL = '.teil-';

let reihe = Promise.resolve();

/** Gives the folder of the build for the sources as they are now; builds only when they changed. */
export function bauen() {
  // One after another: a build changes the environment of the whole process, and the next call may need none.
  const lauf = reihe.then(bereitstellen);
  reihe = lauf.catch(() => {});
  return lauf;
}

/** Notes that a build is in use. Somebody else may have built it, and only he may change it. */
const alsBenutztMerken = (bau) => utimes(bau, new Date(), new Date()).catch(() => {});

/** Keeps a build while the program runs from it: another state may be built meanwhile. */
export const behalten = (bau) => setInterval(alsBenutztMerken, ALT_MS / 4, bau).unref();

async function bereitstellen() {
  const ziel = join(ablage, await quellstand());
  if (existsSync(ziel)) {
    await alsBenutztMerken(ziel);
    await altesEntfernen((name) => name.includes(TEIL));
    return ziel;
  }
  console.log('Velmo wird gebaut …');
  const neu = ziel + TEIL + randomUUID();
  await mkdir(neu, { recursive: true }).catch((fehler) => aufgeben(schreibhilfe(ordner, fehler) ?? fehler));
  // Takes longer to load than everything else that a start without a build does.
  const { build } = await import('vite');
  const gemeinsam = { root: join(ordner, 'src'), logLevel: 'warn' };
  // Tests and other tools set this for themselves, and Vite would build React's slow development version for them.
  const umgebung = process.env.NODE_ENV;
  process.env.NODE_ENV = 'production';
  try {
    await build({
      ...gemeinsam,
      configFile: join(ordner, 'vite.config.ts'),
      build: { outDir: join(neu, 'seiten'), emptyOutDir: true },
    });
    await build({
      ...gemeinsam,
      configFile: false,
      build: {
        outDir: join(neu, 'seiten'),
        emptyOutDir: false,
        sourcemap: true,
        lib: {
          entry: join(ordner, 'src/bruecke/skript.ts'),
          formats: ['iife'],
          name: 'velmoBruecke',
          fileName: () => 'bruecke.js',
        },
      },
    });
    await build({
      ...gemeinsam,
      root: ordner,
      configFile: false,
      build: {
        ssr: join(ordner, 'host/main.ts'),
        target: 'node20',
        outDir: join(neu, 'host'),
        sourcemap: true,
      },
    });
    // A process of its own, which must not share files with the host.
    await build({
      ...gemeinsam,
      root: ordner,
      configFile: false,
      build: {
        ssr: join(ordner, 'host/rechner/knecht/sprachknecht-kind.ts'),
        target: 'node20',
        outDir: join(neu, 'host'),
        emptyOutDir: false,
        sourcemap: true,
      },
    });
    await writeFile(join(neu, 'stand.txt'), quellcommit());
    // Somebody else may have finished the same build first.
    await umbenennen(neu, ziel).catch((fehler) => {
      if (!existsSync(ziel)) throw fehler;
    });
  } finally {
    if (umgebung === undefined) delete process.env.NODE_ENV;
    else process.env.NODE_ENV = umgebung;
    await rm(neu, { recursive: true, force: true });
  }
  await altesEntfernen((name) => name !== basename(ziel));
  return ziel;
}

/** Fingerprint of everything that goes into a build. */
async function quellstand() {
  const summe = createHash('sha256');
  const dateien = ['package-lock.json', 'package.json', 'vite.config.ts'];
  for (const wurzel of ['host', 'skripte', 'src'])
    for (const eintrag of await readdir(join(ordner, wurzel), { recursive: true, withFileTypes: true }))
      if (eintrag.isFile() && !/\.test\.tsx?$/.test(eintrag.name))
        dateien.push(join(eintrag.parentPath, eintrag.name).slice(ordner.length + 1));
  for (const datei of dateien.sort()) summe.update(`${datei}\0`).update(await readFile(join(ordner, datei)));
  return summe.digest('hex').slice(0, 16);
}

/** Builds that nobody used lately go, and what killed ones have left. */
async function altesEntfernen(betrifft) {
  for (const name of (await readdir(ablage)).filter(betrifft)) {
    const pfad = join(ablage, name);
    const stand = await stat(pfad).catch(() => null);
    // What can't be removed stays for the next time: it keeps nobody from starting.
    if (stand && Date.now() - stand.mtimeMs > ALT_MS)
      await rm(pfad, { recursive: true, force: true }).catch(() => {});
  }
}
