import { readFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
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
  return {
    dokumente: join(heim, 'Documents'),
    videos: join(heim, system === 'win32' ? 'Videos' : 'Movies'),
    downloads: join(heim, 'Downloads'),
    temp: tmpdir(),
    daten: join(daten, PROGRAMM),
  };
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
