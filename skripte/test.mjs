// npm test: types, lint, then every test, the ones in a real browser included.
// Arguments go to Vitest, so "npm test -- zeitachse" runs the tests of one folder.
import { spawn } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { einrichten } from './einrichten.mjs';

const ordner = join(import.meta.dirname, '..');
await einrichten({ virtuelleAnzeige: true, alles: true });

const programm = (paket, datei) => join(ordner, 'node_modules', paket, datei);
/**
 * Resolves to true or false and doesn't reject on a bad exit code, so checks that run side by side
 * all finish and report. A child ended by a signal has the code null and counts as failed.
 */
const laufen = (name, ...argumente) =>
  new Promise((fertig) => {
    const start = Date.now();
    spawn(process.execPath, argumente, { cwd: ordner, stdio: 'inherit' }).on('exit', (code) => {
      console.log(`${code === 0 ? '✓' : '✗'} ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`);
      fertig(code === 0);
    });
  });

const auswahl = process.argv.slice(2);
/**
 * With arguments, types and lint are skipped, and the result rests on the chosen tests alone.
 */
const pruefungen = auswahl.length
  ? []
  : await Promise.all([
      ...['src', 'host', 'tests'].map((teil) =>
        laufen(`Typen in ${teil}`, programm('typescript', 'bin/tsc'), '-p', join(ordner, teil)),
      ),
      laufen('Lint', programm('@biomejs/biome', 'bin/biome'), 'check', '--error-on-warnings', ordner),
    ]);

const { bauen } = await import('./bauen.mjs');
await bauen();

/**
 * The report gets a fresh folder, so that two runs at once can't read each other's.
 */
const ablage = await mkdtemp(join(tmpdir(), 'velmo-test-'));
const bericht = join(ablage, 'bericht.json');
pruefungen.push(
  await laufen(
    'Tests',
    programm('vitest', 'vitest.mjs'),
    'run',
    ...auswahl,
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${bericht}`,
  ),
);
/**
 * A report that is missing or broken counts as no tests, which ends the run with 1 below.
 */
const {
  numPassedTests = 0,
  numFailedTests = 0,
  testResults = [],
} = await readFile(bericht, 'utf8').then(JSON.parse, () => ({}));
await rm(ablage, { recursive: true, force: true });

// A passed test that still carries failure messages needed more than one try; it is named here but
// doesn't fail the run.
for (const { name, assertionResults } of testResults)
  for (const { status, fullName, failureMessages } of assertionResults) {
    if (status !== 'passed' || !failureMessages.length) continue;
    console.log(`Erst nach einem Fehlversuch bestanden: ${relative(ordner, name)} › ${fullName}`);
    console.log(`  ${failureMessages[0].split('\n')[0]}`);
  }
// One that fails before its first test has none that could.
const ohneTest = testResults.filter(
  ({ status, assertionResults }) =>
    status === 'failed' && !assertionResults.some((test) => test.status === 'failed'),
).length;
// With 40 tests passed, one failed and one file that broke while loading, this says "40 passed, 2
// failed".
console.log(`${numPassedTests} passed, ${numFailedTests + ohneTest} failed`);
// Without a passed test the run fails too, for instance when the arguments match no test.
process.exit(pruefungen.every(Boolean) && numPassedTests > 0 ? 0 : 1);
