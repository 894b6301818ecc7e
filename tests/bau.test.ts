/*
 * Builds the program through `bauen` and judges the files that this leaves on disk. The first test
 * builds the program itself and reads the scripts of its pages. The second sets up a tiny project
 * in a probe folder, with the real build scripts and packages, and lets two processes ask for its
 * build at once.
 */
import { execFile } from 'node:child_process';
import { cpSync, mkdirSync, readdirSync, readFileSync, symlinkSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../skripte/bauen.mjs';
import { probeordner } from './probeordner.ts';

const { hier, anlegen } = probeordner();
const programm = join(import.meta.dirname, '..');

test('tests see the build that users get, without the slow checks of React', async () => {
  const ordner = join(await bauen(), 'seiten', 'assets');
  const skripte = readdirSync(ordner).filter((name) => name.endsWith('.js'));
  const text = skripte.map((name) => readFileSync(join(ordner, name), 'utf8')).join('');
  // React's production build shortens its errors to a number and this text, while the development
  // build spells them out. So the text tells the two apart.
  expect(text).toContain('Minified React error');
});

test('whoever asks for the first build at the same time gets the same whole one, and killed ones go', async () => {
  cpSync(join(programm, 'skripte'), hier('skripte'), { recursive: true });
  // The copied scripts resolve their packages from the probe folder, so these must be found there;
  // a link spares copying them.
  symlinkSync(join(programm, 'node_modules'), hier('node_modules'));
  for (const name of ['package.json', 'package-lock.json']) anlegen(name, '{ "type": "module" }');
  anlegen('vite.config.ts', "export default { build: { rollupOptions: { input: 'src/editor.html' } } };");
  anlegen('src/editor.html', '<script type="module" src="./editor.ts"></script>');
  anlegen('src/editor.ts', 'document.title = process.env.NODE_ENV!;');
  for (const name of ['src/bruecke/skript', 'host/main', 'host/rechner/knecht/sprachknecht-kind'])
    anlegen(`${name}.ts`, 'export const da = 1;');
  const rest = hier('dist', 'a.teil-1');
  mkdirSync(rest, { recursive: true });
  // Dated to 1970, the leftover is older than all that the calls below create. It has to go, since
  // `dist` may hold just one entry in the end.
  utimesSync(rest, 0, 0);

  // Twenty calls, at least 20 ms apart, let later ones come while a build is under way; with two
  // processes that makes 40.
  const aufruf = `import('./skripte/bauen.mjs').then(async ({ bauen }) => {
    const laeufe = [];
    for (let i = 0; i < 20; i++) {
      laeufe.push(bauen());
      await new Promise((weiter) => setTimeout(weiter, 20));
    }
    await Promise.all(laeufe);
  })`;
  const rufen = () => promisify(execFile)(process.execPath, ['-e', aufruf], { cwd: hier() });
  await Promise.all([rufen(), rufen()]);
  const [bau = '', ...weitere] = readdirSync(hier('dist'));
  expect(weitere).toEqual([]);
  const dateien = readdirSync(hier('dist', bau), { recursive: true }).map(String);
  const gebaut = ['host/main.js', 'host/sprachknecht-kind.js', 'seiten/bruecke.js', 'seiten/editor.html'];
  expect(dateien).toEqual(expect.arrayContaining(gebaut));
  const seite = dateien.find((name) => /assets.*\.js$/.test(name))!;
  // Vite puts the value in for `process.env.NODE_ENV`, so the built script holds the word itself.
  expect(readFileSync(hier('dist', bau, seite), 'utf8')).toContain('production');
});
