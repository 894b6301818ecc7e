/*
 * Applies real updates to a small program folder, with a zip written on the spot whose preparation
 * script decides how the update goes. Old files hold `alt` and new ones `neu`, so reading one file
 * tells which version lies there. What remains in `.velmo` shows whether the work folder was
 * cleared away.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import { probeordner } from '../../tests/probeordner.ts';
import { zipSchreiben } from '../../tests/zip.ts';
import { Auftrag, auftraegeBeenden } from '../auftraege/auftrag.ts';
import { quelleEinspielen } from './quelle.ts';

const { hier, anlegen, lesen } = probeordner();

beforeEach(() => {
  anlegen('package.json', '{ "name": "velmo", "version": "1.0.0" }');
  anlegen('src/a.ts', 'alt');
  anlegen('node_modules/paket/index.js', 'alt');
});

/** Applies a version whose preparation does what `vorbereiten` says. */
function einspielen(vorbereiten: string, name = 'velmo') {
  const zip = hier('velmo-v2.0.zip');
  // The script runs with the unpacked folder as its working directory, so relative paths in
  // `vorbereiten` land in the new version.
  zipSchreiben(zip, {
    'velmo-2.0/package.json': JSON.stringify({ name, version: '2.0.0' }),
    'velmo-2.0/skripte/vorbereiten.mjs': `import { mkdirSync } from 'node:fs';\n${vorbereiten}`,
    'velmo-2.0/src/a.ts': 'neu',
    'velmo-2.0/node_modules/paket/index.js': 'von einem anderen System',
  });
  return Auftrag.sofort(({ signal }) =>
    quelleEinspielen(zip, hier(), { melde: () => {}, signal }),
  ).ergebnis();
}
const BAUEN = 'mkdirSync("dist/neu", { recursive: true });';

test('the new version comes with its build and its packages, and the replaced files are kept once', async () => {
  const ergebnis = await einspielen(`${BAUEN} mkdirSync('node_modules/dazu', { recursive: true });`);
  expect(ergebnis).toEqual({ art: 'quelle', neustart: false, version: '2.0.0' });
  expect(lesen('src/a.ts')).toBe('neu');
  expect(readdirSync(hier('dist'))).toEqual(['neu']);
  // The running version still needs its own.
  expect(lesen('node_modules/paket/index.js')).toBe('alt');
  // The `paket` from the zip is deleted before the preparation, so just what the script itself
  // made waits for the next start.
  expect(readdirSync(hier('.velmo', 'pakete'))).toEqual(['dazu']);
  expect(lesen('.velmo/vorige/src/a.ts')).toBe('alt');
  await einspielen(BAUEN);
  // This version made no packages, so the ones laid ready by the first update are gone too.
  expect(readdirSync(hier('.velmo'))).toEqual(['vorige']);
  expect(lesen('.velmo/vorige/src/a.ts')).toBe('neu');
});

// The first script exits with 1, the second succeeds but leaves no `dist`, and the third is never
// run because the name in package.json is wrong. The `s` flag lets `.` cross the blank line before
// the script's own output.
test.each([
  [
    'can’t be prepared',
    'console.error("Kein Netz"); process.exit(1);',
    'velmo',
    /nicht vorbereiten.*Kein Netz/s,
  ],
  ['has no build', '', 'velmo', /nicht vorbereiten/],
  ['is another program', BAUEN, 'anderes', /steckt kein Velmo/],
])('a version that %s changes nothing', async (_was, vorbereiten, name, satz) => {
  await expect(einspielen(vorbereiten, name)).rejects.toThrow(satz);
  expect(lesen('src/a.ts')).toBe('alt');
  expect(readdirSync(hier('.velmo'))).toEqual([]);
});

test('what a developer has not committed is never overwritten', async () => {
  const git = (...argumente: string[]) => execFileSync('git', argumente, { cwd: hier() });
  git('init', '-q');
  git('add', 'src', 'package.json');
  git('-c', 'user.name=a', '-c', 'user.email=a@b', 'commit', '-qm', 'alt');
  anlegen('src/a.ts', 'meins');
  await expect(einspielen(BAUEN)).rejects.toThrow('noch in keinem Commit stehen: src/a.ts');
  expect(lesen('src/a.ts')).toBe('meins');
  git('checkout', '-q', 'src/a.ts');
  // The zip and `node_modules` are still untracked here; only changes under names that get
  // exchanged stop an update.
  expect(await einspielen(BAUEN)).toMatchObject({ version: '2.0.0' });
});

// The last test: no job begins after it.
test('the end of the program stops an update and leaves the old version', async () => {
  const lauf = einspielen('mkdirSync("laeuft"); setInterval(() => {}, 1000);');
  // Attached before the waiting, so that the rejection finds a handler whenever it comes.
  const gescheitert = expect(lauf).rejects.toThrow('Velmo wird beendet.');
  const [arbeit = ''] = await vi.waitUntil(() => existsSync(hier('.velmo')) && readdirSync(hier('.velmo')), {
    timeout: 240_000,
  });
  // This folder is the script's sign of life: from here on the abort hits a running preparation,
  // which would never end by itself.
  await vi.waitUntil(() => existsSync(hier('.velmo', arbeit, 'entpackt', 'velmo-2.0', 'laeuft')), {
    timeout: 240_000,
  });
  await auftraegeBeenden();
  await gescheitert;
  expect(lesen('src/a.ts')).toBe('alt');
  expect(readdirSync(hier('.velmo'))).toEqual([]);
});
