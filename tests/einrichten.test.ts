/*
 * Runs the package setup from `skripte/pakete.mjs` in temporary copies of the program, with a
 * small shell script as npm, so that no network is needed. `frisch` makes the copy, and each start
 * is a process of its own that ends in the word "eingerichtet" or in what it wrote to standard
 * error. The file `aufrufe` in the copy counts how often npm was called.
 */
import { execFile } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

const WURZEL = join(import.meta.dirname, '..');

/** All that a start looks for to know that the packages are there. */
const DA = 'mkdir -p node_modules; cp package-lock.json node_modules/.package-lock.json';

/** A fresh copy of the program whose npm is this script; gives what a start does there, and the copy. */
function frisch(npm: string) {
  // The space and the umlaut in the name bring out paths that are not quoted or encoded properly.
  const ordner = mkdtempSync(join(tmpdir(), 'velmo frisch ä-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  for (const name of ['skripte', 'package.json', 'package-lock.json'])
    cpSync(join(WURZEL, name), join(ordner, name), { recursive: true });
  // The line is written before the script runs, so calls that fail are counted too.
  writeFileSync(join(ordner, 'npm'), `#!/bin/sh\necho . >> aufrufe\n${npm}\n`, { mode: 0o755 });
  const einrichten = "import('./skripte/pakete.mjs').then((pakete) => pakete.paketeEinrichten())";
  // The copy comes first in the search path, so its `npm` is found before the real one.
  const env = { ...process.env, PATH: [ordner, process.env.PATH].join(delimiter) };
  const starten = () =>
    new Promise<string>((fertig) => {
      // Never rejects: a failed start is a result too, namely its message.
      execFile(process.execPath, ['-e', einrichten], { cwd: ordner, env }, (fehler, _, worte) =>
        fertig(fehler ? worte : 'eingerichtet'),
      );
    });
  return {
    ordner,
    starten,
    // The file ends in a line break, so splitting gives one piece more than there were calls.
    aufrufe: () => readFileSync(join(ordner, 'aufrufe'), 'utf8').split('\n').length - 1,
  };
}

test('two starts at once install the packages once', async () => {
  // The second of sleep keeps the first install running while the other start arrives.
  const { starten, aufrufe } = frisch(`sleep 1; ${DA}`);
  expect(await Promise.all([starten(), starten()])).toEqual(['eingerichtet', 'eingerichtet']);
  expect(aufrufe()).toBe(1);
});

test.each([
  ["echo 'npm error code ENOTFOUND' >&2; exit 1", 'Prüf die Internetverbindung'],
  ["echo 'npm error code EACCES' >&2; exit 1", 'Gib deinem Benutzerkonto Schreibrechte'],
  ["echo 'npm ERR! code ENOSPC' >&2; exit 1", 'Der Datenträger ist voll'],
  // Up to version 9 it leaves out what finds no room, and reports success.
  [`echo 'npm WARN tar TAR_ENTRY_ERROR ENOSPC: no space' >&2; ${DA}`, 'Der Datenträger ist voll'],
])('when npm says "%s" one sentence says what to do, and the next start tries again', async (npm, rat) => {
  const { starten, aufrufe } = frisch(npm);
  for (const mal of [1, 2]) {
    const worte = await starten();
    expect(worte).toContain(rat);
    // Only the closing line break is trimmed; a stack trace or npm's own output would show as
    // further lines.
    expect(worte.trim()).not.toContain('\n');
    expect(aufrufe()).toBe(mal);
  }
});

test('an update without a network leaves the packages of the version before, also after a broken-off start', async () => {
  // Like the real one, it takes the old packages away before it looks for new ones.
  const { ordner, starten } =
    frisch(`rm -rf node_modules; [ ! -e fort ] || { rm fort; kill -9 $PPID; exit 1; }
[ -e netz ] || { mkdir node_modules; echo 'npm error code ENOTFOUND' >&2; exit 1; }; ${DA}`);
  const pfad = (name: string) => join(ordner, name);
  writeFileSync(pfad('netz'), '');
  expect(await starten()).toBe('eingerichtet');
  // Marks these packages: the script never creates this file, so finding it later means that they
  // were kept and not installed anew.
  writeFileSync(pfad('node_modules/gestern'), '');

  const gestern = readFileSync(pfad('package-lock.json'), 'utf8');
  // Other versions in the lock file make the installed packages out of date, so the next start has
  // to call npm.
  writeFileSync(pfad('package-lock.json'), gestern.replace(/"version": "[^"]+"/g, '"version": "999.0.0"'));
  rmSync(pfad('netz'));
  expect(await starten()).toContain('Prüf die Internetverbindung');
  expect(existsSync(pfad('node_modules/gestern'))).toBe(true);

  // With this file the script kills its parent process right after removing the packages, so
  // nothing can put them back in that run.
  writeFileSync(pfad('fort'), '');
  await starten();
  expect(existsSync(pfad('node_modules'))).toBe(false);
  // `netz` is still missing, so npm could only fail. The start can succeed only by bringing back
  // the packages that were set aside.
  writeFileSync(pfad('package-lock.json'), gestern);
  expect(await starten()).toBe('eingerichtet');
  expect(existsSync(pfad('node_modules/gestern'))).toBe(true);
});
