// Installs the npm packages that this version needs and that are not there yet.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { setTimeout as schlafen } from 'node:timers/promises';
import { aufgeben, schreibhilfe } from './aufgeben.mjs';
import { lebenszeichen } from './lebenszeichen.mjs';
import { umbenennen } from './umbenennen.mjs';

const ordner = join(import.meta.dirname, '..');
const eigenes = join(ordner, '.velmo');
const pakete = join(ordner, 'node_modules');
/** The packages of the version before, until the new ones are whole. */
const alte = join(eigenes, 'pakete-alt');

/** Longest wait for an old version that is about to end. */
const ENDE_MS = 10_000;
/** No installation takes longer; after a power cut its number may belong to another process. */
const INSTALLATION_MS = 15 * 60_000;

const OHNE_NPM =
  'Das Programm npm fehlt. Installiere Node.js von https://nodejs.org, dort ist es dabei, und starte noch einmal.';
const OHNE_NETZ =
  'Die Pakete des Programms lassen sich nicht laden. Prüf die Internetverbindung und starte noch einmal; danach läuft Velmo auch ohne Netz.';

/** Without a network npm would try for more than a minute. */
const NETZ = ['--fetch-retry-mintimeout=1000', '--fetch-retry-maxtimeout=10000'];
/** What went wrong is read from npm's own words, also when it was told to be silent. */
const WORTE = ['--loglevel=warn'];
/** A file that npm couldn't write; up to version 9 it goes on and reports success. */
const UNGESCHRIEBEN = /TAR_ENTRY_ERROR (\w+)/;

export async function paketeEinrichten() {
  if (paketeStimmen()) return;
  try {
    await alleinImOrdner(async (marke) => {
      await alteZuruecklegen();
      if (paketeStimmen() || ((await mitgebrachteEinsetzen()) && paketeStimmen())) return;
      await installieren(marke);
    });
  } catch (fehler) {
    aufgeben(schreibhilfe(ordner, fehler) ?? fehler.message);
  }
}

/** Two installations in one folder would take each other's files away: the second start waits for the first. */
async function alleinImOrdner(tun) {
  const marke = join(eigenes, 'installation');
  mkdirSync(eigenes, { recursive: true });
  for (let gesagt = false; !anlegen(marke); await schlafen(200)) {
    if (verwaist(marke)) rmSync(marke, { force: true });
    else if (!gesagt) {
      console.log('Ein anderer Start installiert gerade die Pakete des Programms …');
      gesagt = true;
    }
  }
  try {
    await tun(marke);
  } finally {
    rmSync(marke, { force: true });
  }
}

function anlegen(marke) {
  try {
    writeFileSync(marke, String(process.pid), { flag: 'wx' });
    return true;
  } catch (fehler) {
    if (fehler.code === 'EEXIST') return false;
    throw fehler;
  }
}

/** Whether what has set the mark was stopped before it could take it away. */
function verwaist(marke) {
  try {
    const alter = Date.now() - statSync(marke).mtimeMs;
    // Its number stands in it a moment after the mark itself.
    return alter > 1000 && (alter > INSTALLATION_MS || !laeuft(Number(readFileSync(marke, 'utf8'))));
  } catch {
    return false;
  }
}

function laeuft(pid) {
  try {
    return pid > 0 && process.kill(pid, 0);
  } catch (fehler) {
    return fehler.code === 'EPERM';
  }
}

/** npm takes the old packages away first. Without a network they come back: the version before needs them. */
async function installieren(marke) {
  await alteBeiseite();
  try {
    await laden(marke);
  } catch (fehler) {
    if (existsSync(alte)) rmSync(pakete, { recursive: true, force: true });
    await alteZuruecklegen();
    throw fehler;
  }
  alteWegwerfen();
}

/** Brings back what an installation has put aside that failed or was broken off. npm writes its list of the packages last. */
async function alteZuruecklegen() {
  if (existsSync(join(pakete, '.package-lock.json')) || !existsSync(alte)) return;
  rmSync(pakete, { recursive: true, force: true });
  await umbenennen(alte, pakete);
}

/** Windows moves no folder with a program in it that still runs, and the old version may need a moment to end. */
async function alteBeiseite() {
  rmSync(alte, { recursive: true, force: true });
  if (!existsSync(pakete)) return true;
  return umbenennen(pakete, alte, ENDE_MS).then(
    () => true,
    () => false,
  );
}

/** Thousands of files, and nobody needs to wait for them. */
const alteWegwerfen = () => void rm(alte, { recursive: true, force: true }).catch(() => {});

async function laden(marke) {
  console.log('Die Pakete des Programms werden geladen, etwa 350 MB; das kann ein paar Minuten dauern …');
  const npm = spawn('npm', ['ci', '--no-audit', '--no-fund', ...NETZ, ...WORTE], {
    cwd: ordner,
    stdio: ['ignore', 'ignore', 'pipe'],
    // The models' runtime would fetch files for graphics cards from the web. An older npm doesn't know `allowScripts`.
    env: { ...process.env, ONNXRUNTIME_NODE_INSTALL: 'skip' },
    shell: process.platform === 'win32',
  });
  let worte = '';
  npm.stderr.setEncoding('utf8').on('data', (text) => {
    worte += text;
  });
  const ende = once(npm, 'close').catch((fehler) => {
    throw fehler.code === 'ENOENT' ? new Error(OHNE_NPM) : fehler;
  });
  // After Ctrl+C it goes on for a while without us, and the next start has to wait for it.
  if (npm.pid) writeFileSync(marke, String(npm.pid));
  const still = lebenszeichen();
  const [code] = await ende.finally(still);
  const unvollstaendig = UNGESCHRIEBEN.test(worte);
  // The next start would take them for whole, and they need the room that is missing.
  if (unvollstaendig) rmSync(pakete, { recursive: true, force: true });
  if (code !== 0 || unvollstaendig) throw new Error(klage(worte));
}

/** What to do when npm has failed with these words. */
function klage(worte) {
  const code = (/^npm (?:error|ERR!) code (\w+)/m.exec(worte) ?? UNGESCHRIEBEN.exec(worte))?.[1];
  // Warnings tell of what has gone well in the end.
  const fehler = worte.replace(/^npm warn.*\n/gim, '');
  if (/\b(ENOTFOUND|EAI_AGAIN|ECONN\w+|E\w*TIMEDOUT|ENETUNREACH|EHOSTUNREACH)\b/.test(fehler))
    return OHNE_NETZ;
  return (
    schreibhilfe(ordner, { code }) ??
    `${fehler}\nDie Pakete des Programms lassen sich nicht installieren; warum, steht darüber.`
  );
}

/**
 * Takes the packages that an update has fetched for this version. They come only now: the version that ran till then
 * used the old ones.
 */
async function mitgebrachteEinsetzen() {
  const mitgebrachte = join(eigenes, 'pakete');
  if (!existsSync(mitgebrachte) || !(await alteBeiseite())) return false;
  await umbenennen(mitgebrachte, pakete);
  alteWegwerfen();
  return true;
}

/** Whether every package of the lock file is there in its version. */
function paketeStimmen() {
  const lesen = (...pfad) => JSON.parse(readFileSync(join(...pfad), 'utf8')).packages;
  try {
    const da = lesen(paketordner(), '.package-lock.json');
    return Object.entries(lesen(ordner, 'package-lock.json')).every(
      ([name, { version, optional }]) => !name || optional || da[name]?.version === version,
    );
  } catch {
    return false;
  }
}

/** Where Node looks for packages: an update is prepared inside the folder of the old version and may use its own. */
function paketordner() {
  let ort = ordner;
  while (!existsSync(join(ort, 'node_modules')) && dirname(ort) !== ort) ort = dirname(ort);
  return join(ort, 'node_modules');
}
