// npm run bench: prints what each file in bench/ measures. "npm run bench -- kern" runs one of them.
// The numbers are ratios within one run, since absolute times say little about another machine.
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { einrichten } from './einrichten.mjs';

const ordner = join(import.meta.dirname, '..');
einrichten();
const { bauen } = await import('./bauen.mjs');
await bauen();

const { createServer } = await import('vite');
const lader = await createServer({
  root: ordner,
  configFile: false,
  appType: 'custom',
  logLevel: 'error',
  server: { middlewareMode: true, hmr: false, watch: null },
  optimizeDeps: { noDiscovery: true },
});
const auswahl = process.argv.slice(2);
for (const datei of (await readdir(join(ordner, 'bench'))).sort()) {
  if (!datei.endsWith('.bench.ts') || (auswahl.length && !auswahl.some((wort) => datei.includes(wort))))
    continue;
  console.log(`\n${datei.replace('.bench.ts', '')}`);
  const { messen } = await lader.ssrLoadModule(`/bench/${datei}`);
  for (const { name, wert } of await messen()) console.log(`  ${name.padEnd(64)} ${wert}`);
}
await lader.close();
process.exit(0);
