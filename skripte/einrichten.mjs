// Installs what the program needs and is missing here, or says in one line what to install.
// No dependencies: this runs before anything else is there.
import './nodefassung.mjs';
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { aufgeben } from './aufgeben.mjs';
import { browserorte } from './browserorte.mjs';
import { paketeEinrichten } from './pakete.mjs';

/** Debian packages by the programs or files that show they are there. Without those that are `noetig` nothing works. */
const GEBRAUCHT = [
  { paket: 'ffmpeg', noetig: true, da: () => imPfad('ffmpeg') && imPfad('ffprobe') },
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
const PRUEFWERKZEUG = [{ paket: 'zip', da: () => imPfad('zip') }];
const ANZEIGE = [
  { paket: 'xvfb', noetig: true, da: () => imPfad('Xvfb') },
  { paket: 'openbox', noetig: true, da: () => imPfad('openbox') },
];

const LINUX = process.platform === 'linux';

function imPfad(programm) {
  const endungen = process.platform === 'win32' ? ['.exe', '.cmd'] : [''];
  return (process.env.PATH ?? '')
    .split(delimiter)
    .some((ort) => ort && endungen.some((endung) => existsSync(join(ort, programm + endung))));
}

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
  const gebraucht = [...GEBRAUCHT, ...(virtuelleAnzeige ? ANZEIGE : []), ...(alles ? PRUEFWERKZEUG : [])];
  programmeEinrichten(gebraucht, alles);
  await paketeEinrichten();
}

function programmeEinrichten(gebraucht, alles) {
  const fehlend = () => gebraucht.filter(({ da }) => !da());
  let fehlt = fehlend();
  if (fehlt.length && process.getuid?.() === 0 && imPfad('apt-get')) {
    installieren(fehlt.map(({ paket }) => paket));
    fehlt = fehlend();
  }
  if (!fehlt.length) return;
  const pakete = fehlt.map(({ paket }) => paket);
  const wie = imPfad('apt-get') ? `sudo apt-get install ${pakete.join(' ')}` : pakete.join(', ');
  if (alles || fehlt.some(({ noetig }) => noetig))
    aufgeben(`Velmo braucht Programme, die hier fehlen. Installiere sie und starte noch einmal: ${wie}`);
  console.log(`Velmo startet, aber nicht alles darin wird gehen. Installiere dafür noch: ${wie}`);
}

function installieren(pakete) {
  console.log(`Es wird installiert: ${pakete.join(', ')} …`);
  const apt = (...argumente) =>
    execFileSync('apt-get', ['-qq', '-o', 'DPkg::Lock::Timeout=300', ...argumente], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  try {
    apt('update');
    apt('install', '-y', '--no-install-recommends', ...pakete);
  } catch {
    // apt-get has said why, and what is still missing is named below.
  }
}
