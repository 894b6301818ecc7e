// npm run look: starts the real program without a display and writes pictures of it.
// "npm run look -- schritte.mjs [ordner]" first does the steps of a module:
//   export default async ({ seite, bild, dialog, ordner, fenster, ablegen }) => { … }
// `seite` is the editor's page as Playwright drives it. Nothing is shared between two runs.
import { mkdir, mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { einrichten } from './einrichten.mjs';

await einrichten({ virtuelleAnzeige: false });
const [schritte, wohin] = process.argv.slice(2);
const bilder = wohin ? resolve(wohin) : await mkdtemp(join(tmpdir(), 'velmo-bilder-'));
await mkdir(bilder, { recursive: true });

// Here, since the driver below can't load the builder any more.
const { bauen } = await import('./bauen.mjs');
await bauen();

const { runnerImport } = await import('vite');
const { module: treiber } = await runnerImport(
  join(import.meta.dirname, '..', 'tests', 'treiber', 'velmo.ts'),
  {
    configFile: false,
    logLevel: 'error',
  },
);
const velmo = await treiber.velmoStarten({ bilder });
const bild = async (...wie) => console.log(await velmo.bild(...wie));

let code = 0;
try {
  if (schritte) {
    const { default: tun } = await import(pathToFileURL(resolve(schritte)).href);
    await tun({ ...velmo, bild });
  } else await bild('start');
} catch (fehler) {
  code = 1;
  console.error(fehler);
  await bild('fehler').catch(() => {});
}
for (const klage of velmo.klagen) console.error(`! ${klage}`);
await velmo.beenden();
process.exit(code);
