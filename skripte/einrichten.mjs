// Installs what the program needs and is missing here, or says in one line what to install.
// No dependencies: this runs before anything else is there.
import './nodefassung.mjs';
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { aufgeben } from './aufgeben.mjs';
import { browserorte } from './browserorte.mjs';
import { ffmpegorte } from './ffmpegorte.mjs';
import { lebenszeichen } from './lebenszeichen.mjs';
import { paketeEinrichten } from './pakete.mjs';

/** Debian packages by the programs or files that show they are there. Without those that are `noetig` nothing works. */
const GEBRAUCHT = [
  { paket: 'ffmpeg', noetig: true, da: () => ffmpegDa('ffmpeg') && ffmpegDa('ffprobe') },
  { paket: 'chromium', noetig: true, da: browserDa },
  // File dialogs.
  { paket: 'zenity', noetig: true, da: () => !LINUX || imPfad('zenity') || imPfad('kdialog') },
  // The file manager, the trash and the mail program.
  { paket: 'libglib2.0-bin', da: () => !LINUX || imPfad('gio') },
  { paket: 'xdg-utils', da: () => !LINUX || imPfad('xdg-open') },
  // New versions come as zip files.
  { paket: 'unzip', da: () => process.platform === 'win32' || imPfad('unzip') },
  { paket: 'fontconfig', da: () => !LINUX || imPfad('fc-list') },
  { paket: 'fonts-noto-color-emoji', da: () => schriftDa('Noto Color Emoji') },
  { paket: 'fonts-noto-core', da: () => schriftDa('Noto Sans') },
];
/** What only tests need. */
const PRUEFWERKZEUG = [{ paket: 'zip', da: () => !LINUX || imPfad('zip') }];
const ANZEIGE = [
  { paket: 'xvfb', noetig: true, da: () => !LINUX || imPfad('Xvfb') },
  { paket: 'openbox', noetig: true, da: () => !LINUX || imPfad('openbox') },
];
const ALLE = [...GEBRAUCHT, ...ANZEIGE, ...PRUEFWERKZEUG];

const LINUX = process.platform === 'linux';
const ORDNER = join(import.meta.dirname, '..');

/** Where nothing installs the packages by their names: the commands that do, by system. */
const BEFEHLE = {
  win32: { ffmpeg: 'winget install Gyan.FFmpeg', chromium: 'winget install Google.Chrome' },
  darwin: { ffmpeg: 'brew install ffmpeg', chromium: 'brew install --cask google-chrome' },
};

const inOrten = (orte, programm) => {
  const endungen = process.platform === 'win32' ? ['.exe', '.cmd'] : [''];
  return orte.some((ort) => ort && endungen.some((endung) => existsSync(join(ort, programm + endung))));
};

const imPfad = (programm) => inOrten((process.env.PATH ?? '').split(delimiter), programm);

const ffmpegDa = (programm) =>
  imPfad(programm) || inOrten(ffmpegorte(process.env, process.platform), programm);

function browserDa() {
  return Boolean(process.env.VELMO_BROWSER) || browserorte(process.env, process.platform).some(existsSync);
}

function schriftDa(name) {
  return !LINUX || spawnSync('fc-list', [name, 'family'], { encoding: 'utf8' }).stdout?.trim().length > 0;
}

/** Without a display the program needs a virtual one. That of an earlier start, named by `VELMO_ANZEIGE`, ends with it. */
export function ohneAnzeige() {
  const { DISPLAY, WAYLAND_DISPLAY, VELMO_ANZEIGE } = process.env;
  return LINUX && !WAYLAND_DISPLAY && (!DISPLAY || DISPLAY === VELMO_ANZEIGE);
}

/** Sets up everything. Tests need `alles`; the program also starts where single functions lack theirs. */
export async function einrichten({ virtuelleAnzeige = ohneAnzeige(), alles = false } = {}) {
  ordnernamePruefen();
  const gebraucht = [...GEBRAUCHT, ...(virtuelleAnzeige ? ANZEIGE : []), ...(alles ? PRUEFWERKZEUG : [])];
  await programmeEinrichten(gebraucht, alles);
  ohneSudoWeiter(alles);
  await paketeEinrichten();
}

/** The builder takes what follows these characters for the query of an address. */
function ordnernamePruefen() {
  const zeichen = /[#?]/.exec(ORDNER)?.[0];
  if (zeichen)
    aufgeben(
      `Velmo lässt sich nicht bauen, solange ein „${zeichen}" im Namen seines Ordners steht. Benenne ihn um und starte noch einmal: ${ORDNER}`,
    );
}

/** Started with sudo, packages, settings and projects would all belong to the administrator. */
function ohneSudoWeiter(alles) {
  if (process.getuid?.() !== 0 || !process.env.SUDO_USER) return;
  const befehl = `npm ${process.env.npm_lifecycle_event ?? 'start'}`;
  console.log(`Alle Programme, die Velmo braucht, sind installiert. Starte es jetzt ohne sudo: ${befehl}`);
  // Nobody may take this for tests that have passed.
  process.exit(alles ? 1 : 0);
}

async function programmeEinrichten(gebraucht, alles) {
  const fehlend = (liste) => liste.filter(({ da }) => !da());
  let fehlt = fehlend(gebraucht);
  if (fehlt.length && process.getuid?.() === 0 && imPfad('apt-get')) {
    await installieren(fehlend(ALLE));
    fehlt = fehlend(gebraucht);
  }
  if (!fehlt.length) return;
  const aufhoeren = alles || fehlt.some(({ noetig }) => noetig);
  // Whoever has to install something does so once, for the tests too.
  const pakete = (aufhoeren ? fehlend(ALLE) : fehlt).map(({ paket }) => paket);
  const befehle = BEFEHLE[process.platform] ?? {};
  const [wie, groesse] = imPfad('apt-get')
    ? [`sudo apt-get install ${pakete.join(' ')}`, ladegroesse(pakete)]
    : [pakete.map((paket) => befehle[paket] ?? paket).join(', '), ''];
  if (aufhoeren)
    aufgeben(
      `Velmo braucht Programme, die hier fehlen${groesse}. Installiere sie und starte noch einmal: ${wie}`,
    );
  console.log(`Velmo startet, aber nicht alles darin wird gehen. Installiere dafür noch${groesse}: ${wie}`);
}

/** How much has to be fetched for the packages and all that they need; empty where apt doesn't know. */
function ladegroesse(pakete) {
  const { stdout } = spawnSync(
    'apt-get',
    ['-qq', '-o', 'Debug::NoLocking=1', 'install', '--no-install-recommends', '--print-uris', ...pakete],
    { encoding: 'utf8' },
  );
  const bytes = [...(stdout ?? '').matchAll(/^'.*' \S+ (\d+) /gm)].reduce(
    (summe, [, zahl]) => summe + Number(zahl),
    0,
  );
  return bytes ? ` (${Math.ceil(bytes / 1e6)} MB)` : '';
}

async function installieren(fehlende) {
  const pakete = fehlende.map(({ paket }) => paket);
  const apt = async (...argumente) => {
    const lauf = spawn('apt-get', ['-qq', '-o', 'DPkg::Lock::Timeout=300', ...argumente], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    const [code] = await once(lauf, 'exit');
    if (code !== 0) throw new Error(`apt-get: ${code}`);
  };
  const still = lebenszeichen();
  try {
    await apt('update');
    console.log(`Es wird installiert: ${pakete.join(', ')}${ladegroesse(pakete)} …`);
    await apt('install', '-y', '--no-install-recommends', ...pakete);
  } catch {
    // apt-get has said why, and what is still missing is named below.
  } finally {
    still();
  }
}
