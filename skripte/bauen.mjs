// Builds pages, bridge script and host into a folder named by the state of the sources.
// A finished build never changes, so several programs can run from several states at once.
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rm, stat, utimes } from 'node:fs/promises';
import { join } from 'node:path';
import { aufgeben, schreibhilfe } from './aufgeben.mjs';
import { umbenennen } from './umbenennen.mjs';

const ordner = join(import.meta.dirname, '..');
const ablage = join(ordner, 'dist');
const ALT_MS = 60 * 60_000;

/** Gives the folder of the build for the sources as they are now; builds only when they changed. */
export async function bauen() {
  const ziel = join(ablage, await quellstand());
  if (existsSync(ziel)) {
    // Somebody else may have built it, and only he may change it.
    await utimes(ziel, new Date(), new Date()).catch(() => {});
    return ziel;
  }
  console.log('Velmo wird gebaut …');
  const neu = `${ziel}.${process.pid}.teil`;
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
      build: { ssr: join(ordner, 'host/main.ts'), target: 'node20', outDir: join(neu, 'host') },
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
      },
    });
    // Somebody else may have finished the same build first.
    await umbenennen(neu, ziel).catch((fehler) => {
      if (!existsSync(ziel)) throw fehler;
    });
  } finally {
    if (umgebung === undefined) delete process.env.NODE_ENV;
    else process.env.NODE_ENV = umgebung;
    await rm(neu, { recursive: true, force: true });
  }
  await altesEntfernen(ziel);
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

/** Builds that nobody used lately go. */
async function altesEntfernen(neuester) {
  await mkdir(ablage, { recursive: true });
  for (const name of await readdir(ablage)) {
    const pfad = join(ablage, name);
    const stand = await stat(pfad).catch(() => null);
    if (pfad !== neuester && stand && Date.now() - stand.mtimeMs > ALT_MS)
      await rm(pfad, { recursive: true, force: true });
  }
}
