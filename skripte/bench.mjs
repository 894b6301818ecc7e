// npm run bench: prints what each file in bench/ measures. "npm run bench -- kern" runs one of them.
// The numbers are ratios within one run, since absolute times say little about another machine.
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { einrichten } from './einrichten.mjs';

const ordner = join(import.meta.dirname, '..');
await einrichten();
const { bauen } = await import('./bauen.mjs');
await bauen();

const { runnerImport } = await import('vite');
const auswahl = process.argv.slice(2);
for (const datei of (await readdir(join(ordner, 'bench'))).sort()) {
  if (!datei.endsWith('.bench.ts') || (auswahl.length && !auswahl.some((wort) => datei.includes(wort))))
    continue;
  console.log(`\n${datei.replace('.bench.ts', '')}`);
  const { module } = await runnerImport(join(ordner, 'bench', datei), {
    configFile: false,
    logLevel: 'error',
  });
  for (const { name, wert } of await module.messen()) console.log(`  ${name.padEnd(64)} ${wert}`);
}
process.exit(0);
