import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join, win32 } from 'node:path';
import type { Benutzerordner } from '../schale.ts';

const PROGRAMM = 'Velmo';

/** The user's folders as the system names them. */
export function benutzerordner(umgebung = process.env, system = process.platform): Benutzerordner {
  const heim = homedir();
  if (system === 'linux') {
    const einstellungen = umgebung.XDG_CONFIG_HOME || join(heim, '.config');
    const genannt = xdgOrdner(join(einstellungen, 'user-dirs.dirs'), heim);
    return {
      dokumente: genannt.DOCUMENTS ?? join(heim, 'Documents'),
      videos: genannt.VIDEOS ?? null,
      downloads: genannt.DOWNLOAD ?? null,
      temp: tmpdir(),
      daten: join(einstellungen, PROGRAMM),
    };
  }
  const daten =
    system === 'win32'
      ? umgebung.APPDATA || join(heim, 'AppData', 'Roaming')
      : join(heim, 'Library', 'Application Support');
  const verlegt = system === 'win32' ? windowsOrdner(registerauszug(), umgebung) : {};
  return {
    dokumente: verlegt.Personal ?? join(heim, 'Documents'),
    videos: verlegt['My Video'] ?? join(heim, system === 'win32' ? 'Videos' : 'Movies'),
    downloads: verlegt[DOWNLOADS] ?? join(heim, 'Downloads'),
    temp: tmpdir(),
    daten: join(daten, PROGRAMM),
  };
}

/** Name under which the registry keeps the folder for downloads. */
const DOWNLOADS = '{374DE290-123F-4565-9164-39C4925E467B}';
const REGISTER = 'HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders';

/** What Windows knows of the user's folders. Only an exported file spells every name right; the output doesn't. */
function registerauszug(): string {
  const ort = mkdtempSync(join(tmpdir(), 'velmo-ordner-'));
  const datei = join(ort, 'ordner.reg');
  try {
    execFileSync('reg', ['export', REGISTER, datei, '/y'], {
      stdio: 'ignore',
      windowsHide: true,
      timeout: 5000,
    });
    return readFileSync(datei, 'utf16le');
  } catch {
    return '';
  } finally {
    rmSync(ort, { recursive: true, force: true, maxRetries: 5 });
  }
}

/** Reads an export of the registry. Services that sync move the user's folders, and this is where that stands. */
export function windowsOrdner(
  auszug: string,
  umgebung: NodeJS.ProcessEnv,
): Record<string, string | undefined> {
  const ordner: Record<string, string> = {};
  // Long values go over several lines, and those with variables are written as bytes.
  for (const [, name, bytes, text] of auszug
    .replace(/\\\r?\n\s*/g, '')
    .matchAll(/^"(.+?)"=(?:hex\(2\):([\da-f,]*)|"(.*)")\r?$/gim)) {
    const wert = bytes
      ? Buffer.from(bytes.replaceAll(',', ''), 'hex').toString('utf16le').replace(/\0+$/, '')
      : text!.replace(/\\(.)/g, '$1');
    const pfad = wert.replace(/%(\w+)%/g, (ganz, variable) => umgebung[variable] ?? ganz);
    if (win32.isAbsolute(pfad)) ordner[name!] = pfad;
  }
  return ordner;
}

/** Reads the desktop's list of user folders. A folder set to the home folder itself is switched off. */
export function xdgOrdner(datei: string, heim: string): Record<string, string | undefined> {
  let text: string;
  try {
    text = readFileSync(datei, 'utf8');
  } catch {
    return {};
  }
  const ordner: Record<string, string> = {};
  for (const [, name, wert] of text.matchAll(/^XDG_(\w+)_DIR="(.*)"$/gm)) {
    const pfad = wert!.replace(/\\(.)/g, '$1').replace(/^\$HOME\/?/, `${heim}/`);
    if (pfad !== `${heim}/`) ordner[name!] = pfad;
  }
  return ordner;
}
