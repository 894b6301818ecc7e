/*
 * Builds `probehost.ts` into a temporary folder, lays a minimal page beside it and starts the
 * program with this host instead of the real one. The page's folder reaches the host through
 * `VELMO_PROBESEITEN`. The caller gets an ordinary `Velmo` whose `beenden` also clears the folder
 * away.
 */
import { copyFile, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'vite';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../../skripte/bauen.mjs';
import { type Velmo, velmoStarten } from './velmo.ts';

const SEITE = `<!doctype html><title>Probe</title><link rel="icon" href="data:," />
<div id="root"><input aria-label="Feld" /><main style="height:400px">Seite</main></div>
<script type="module" src="/assets/seite.js"></script>`;
/** Listens as late as a page can. */
const SKRIPT = 'velmo.onWinState((an) => { document.querySelector("input").value = an; })';

/** Starts the desktop shell alone: one empty page before `probehost.ts`. */
export async function schaleProben(): Promise<Velmo> {
  const wurzel = join(import.meta.dirname, '..', '..');
  // Inside the project, so that the host finds its packages.
  await mkdir(join(wurzel, '.velmo'), { recursive: true });
  const ablage = await mkdtemp(join(wurzel, '.velmo', 'schale-'));
  const seiten = join(ablage, 'seiten');
  const host = join(ablage, 'probehost.mjs');
  await build({
    configFile: false,
    logLevel: 'error',
    root: wurzel,
    build: {
      ssr: join(import.meta.dirname, 'probehost.ts'),
      target: 'node20',
      outDir: ablage,
      rollupOptions: { output: { entryFileNames: 'probehost.mjs' } },
    },
  });
  // Comes after the build, because Vite by default empties an output folder that lies inside its
  // root.
  await mkdir(seiten);
  // The bridge is the real one from the full build; the page's script relies on the `velmo`
  // object.
  await copyFile(join(await bauen(), 'seiten', 'bruecke.js'), join(seiten, 'bruecke.js'));
  await writeFile(join(seiten, 'editor.html'), SEITE);
  await mkdir(join(seiten, 'assets'));
  await writeFile(join(seiten, 'assets', 'seite.js'), SKRIPT);

  const velmo = await velmoStarten({ host, umgebung: { VELMO_PROBESEITEN: seiten } });
  // The program ends first, since its host and pages lie in the folder that is then removed.
  const beenden = async () => {
    await velmo.beenden();
    await rm(ablage, { recursive: true, force: true });
  };
  return { ...velmo, beenden };
}
