// Installs what the program needs and is missing here, or says in one line what to install.
// No dependencies: this runs before anything else is there.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { delimiter, dirname, join } from 'node:path';

const ordner = join(import.meta.dirname, '..');

/** Longest wait for an old version that is about to end. */
const ENDE_MS = 10_000;

/** Debian packages by the programs or files that show they are there. */
const GEBRAUCHT = [
  { paket: 'ffmpeg', da: () => imPfad('ffmpeg') && imPfad('ffprobe') },
  { paket: 'chromium', da: browserDa },
  { paket: 'zenity', da: () => process.platform !== 'linux' || imPfad('zenity') || imPfad('kdialog') },
  // The file manager, the trash and the mail program.
  { paket: 'libglib2.0-bin', da: () => process.platform !== 'linux' || imPfad('gio') },
  { paket: 'xdg-utils', da: () => process.platform !== 'linux' || imPfad('xdg-open') },
  // New versions come as zip files.
  { paket: 'unzip', da: () => process.platform === 'win32' || imPfad('unzip') },
  { paket: 'fontconfig', da: () => process.platform !== 'linux' || imPfad('fc-list') },
  { paket: 'fonts-noto-color-emoji', da: () => schriftDa('Noto Color Emoji') },
  { paket: 'fonts-noto-core', da: () => schriftDa('Noto Sans') },
];
const ANZEIGE = [
  { paket: 'xvfb', da: () => imPfad('Xvfb') },
  { paket: 'openbox', da: () => imPfad('openbox') },
];

/** The program looks for the same ones (`host/schale/browser/finden.ts`), but runs only after this script. */
const BROWSER = [
  'chromium',
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge-stable',
  'microsoft-edge',
  'chromium-browser',
];
const BROWSER_ORTE = [
  '/Applications/Google Chrome.app',
  '/Applications/Chromium.app',
  '/Applications/Microsoft Edge.app',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

function imPfad(programm) {
  const endungen = process.platform === 'win32' ? ['.exe', '.cmd'] : [''];
  return (process.env.PATH ?? '')
    .split(delimiter)
    .some((ort) => ort && endungen.some((endung) => existsSync(join(ort, programm + endung))));
}

function browserDa() {
  return (
    Boolean(process.env.VELMO_BROWSER) || BROWSER.some(imPfad) || BROWSER_ORTE.some((ort) => existsSync(ort))
  );
}

function schriftDa(name) {
  if (process.platform !== 'linux') return true;
  return spawnSync('fc-list', [name, 'family'], { encoding: 'utf8' }).stdout?.trim().length > 0;
}

/** Without a display the program needs a virtual one. That of an earlier start, named by `VELMO_ANZEIGE`, ends with it. */
export function ohneAnzeige() {
  const { DISPLAY, WAYLAND_DISPLAY, VELMO_ANZEIGE } = process.env;
  return process.platform === 'linux' && !WAYLAND_DISPLAY && (!DISPLAY || DISPLAY === VELMO_ANZEIGE);
}

export function einrichten({ virtuelleAnzeige = ohneAnzeige() } = {}) {
  paketeEinrichten();
  programmeEinrichten(virtuelleAnzeige ? [...GEBRAUCHT, ...ANZEIGE] : GEBRAUCHT);
}

function paketeEinrichten() {
  if (paketeStimmen() || (mitgebrachteEinsetzen() && paketeStimmen())) return;
  console.log('Die Pakete des Programms werden installiert …');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], {
    cwd: ordner,
    stdio: ['ignore', 'ignore', 'inherit'],
    // The models' runtime would fetch files for graphics cards from the web. An older npm doesn't know `allowScripts`.
    env: { ...process.env, ONNXRUNTIME_NODE_INSTALL: 'skip' },
    shell: process.platform === 'win32',
  });
}

/**
 * Takes the packages that an update has fetched for this version. They come only now: the version that ran till then
 * used the old ones.
 */
function mitgebrachteEinsetzen() {
  const [mitgebrachte, alte] = ['pakete', 'pakete-alt'].map((name) => join(ordner, '.velmo', name));
  if (!existsSync(mitgebrachte)) return false;
  const hier = join(ordner, 'node_modules');
  rmSync(alte, { recursive: true, force: true });
  if (existsSync(hier) && !umbenannt(hier, alte)) return false;
  renameSync(mitgebrachte, hier);
  // Thousands of files, and nobody needs to wait for them.
  rm(alte, { recursive: true, force: true }).catch(() => {});
  return true;
}

/** Windows moves no folder with a program in it that still runs, and the old version may need a moment to end. */
function umbenannt(von, nach) {
  for (const frist = Date.now() + ENDE_MS; Date.now() < frist; )
    try {
      renameSync(von, nach);
      return true;
    } catch {
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
    }
  return false;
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

function programmeEinrichten(gebraucht) {
  const pakete = gebraucht.filter(({ da }) => !da()).map(({ paket }) => paket);
  if (!pakete.length) return;
  const darf = process.getuid?.() === 0 && imPfad('apt-get');
  if (darf) {
    console.log(`Es wird installiert: ${pakete.join(', ')} …`);
    const apt = (...argumente) =>
      execFileSync('apt-get', ['-qq', ...argumente], {
        stdio: ['ignore', 'ignore', 'inherit'],
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    apt('update');
    apt('install', '-y', '--no-install-recommends', ...pakete);
    return;
  }
  const wie = imPfad('apt-get')
    ? `: sudo apt-get install ${pakete.join(' ')}`
    : ` auf diesem System: ${pakete.join(', ')}`;
  console.error(`Bitte installiere zuerst${wie}`);
  process.exit(1);
}
