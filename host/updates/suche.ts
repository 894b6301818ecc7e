import type { Dirent, Stats } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import type { Updatefund } from '../../src/lib/updates/typen.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { PROGRAMMORDNER } from '../fassung.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { INSTALLATION, type Installation } from './installation.ts';
import { leseTeile, teilePassen, versionAusName } from './teile.ts';

type Wo = Pick<Installation, 'system' | 'installiert'>;

/** Where updates are looked for, the user's downloads first. */
export const standardOrdner = ({ downloads }: Pick<Benutzerordner, 'downloads'>): string[] =>
  [...new Set([downloads, dirname(PROGRAMMORDNER), process.cwd()])].filter((ordner) => ordner !== null);

/** Whether another user of the machine may put files into a folder. Windows tells it in no file's rights. */
function fremdBeschreibbar({ mode, uid, gid }: Stats): boolean {
  if (!process.getuid) return false;
  const gruppe = (mode & 0o020) !== 0 && gid !== process.getgid?.();
  return gruppe || (mode & 0o002) !== 0 || ![0, process.getuid()].includes(uid);
}

/** Those folders in which nobody else can have laid an update. */
export async function nurEigene(ordner: readonly string[]): Promise<string[]> {
  const staende = await Promise.all(ordner.map((ort) => nachsehen(ort).catch(() => null)));
  return ordner.filter((_ort, i) => staende[i] && !fremdBeschreibbar(staende[i]));
}

/** Whether a file of this name describes an update that comes in parts. */
export const istTeileDatei = (name: string): boolean => /^velmo-.*\.teile\.json$/i.test(name);

/** Whether a file of this name is an update that can be applied here. */
export function istUpdateDatei(name: string, { system, installiert }: Wo): boolean {
  const quellen = /^velmo-(v?)\d.*\.zip$/i.exec(name);
  // A release's own archive of its sources lacks the "v", as does the app for Macs.
  if (quellen && (!installiert || quellen[1])) return !installiert;
  if (system === 'darwin') return /^velmo-.*\.(zip|dmg)$/i.test(name);
  return system === 'win32' && /^velmo-setup-.*\.exe$/i.test(name);
}

const lesen = async (ordner: string): Promise<Dirent[]> =>
  (await nachsehen(ordner).catch(() => null)) ? readdir(ordner, { withFileTypes: true }).catch(() => []) : [];

/** The paths of all files in a folder. */
const dateienIn = async (ordner: string): Promise<string[]> =>
  (await lesen(ordner)).filter((eintrag) => eintrag.isFile()).map(({ name }) => join(ordner, name));

/** Parts may lie in a folder of their own, named after the program. */
async function ordnerUndUnterordner(ordner: string): Promise<string[]> {
  const eigene = (await lesen(ordner)).filter(
    (eintrag) => eintrag.isDirectory() && /velmo/i.test(eintrag.name),
  );
  return [ordner, ...eigene.map(({ name }) => join(ordner, name))];
}

/** The update that a file is or describes; null for any other file. */
async function fundIn(pfad: string, wo: Wo): Promise<Omit<Updatefund, 'zeit'> | null> {
  const name = basename(pfad);
  if (istUpdateDatei(name, wo)) {
    const art = name.slice(-3).toLowerCase() as 'exe' | 'dmg' | 'zip';
    return { pfad, name, version: versionAusName(name), art };
  }
  const teile = istTeileDatei(name) ? await leseTeile(pfad) : null;
  if (!teile || !(await teilePassen(teile, wo.system))) return null;
  return { pfad, name: teile.ziel, version: teile.version, art: 'teile' };
}

/** The newest update in a folder; null when none is newer than `aktuelleVersion`. */
export async function sucheImOrdner(
  ordner: string,
  aktuelleVersion: string,
  wo: Wo = INSTALLATION,
): Promise<Updatefund | null> {
  const [hier = [], ...darunter] = await Promise.all((await ordnerUndUnterordner(ordner)).map(dateienIn));
  const funde: Updatefund[] = [];
  for (const pfad of [...hier, ...darunter.flat().filter((datei) => istTeileDatei(basename(datei)))]) {
    const fund = await fundIn(pfad, wo).catch(() => null);
    const stand = fund?.version ? await nachsehen(pfad).catch(() => null) : null;
    if (fund && stand) funde.push({ ...fund, zeit: stand.mtimeMs });
  }

  // A whole file needs no joining, so it goes before parts of the same version.
  const [neuester] = funde.sort(
    (a, b) =>
      vergleicheFassungen(b.version, a.version) ||
      Number(a.art === 'teile') - Number(b.art === 'teile') ||
      b.zeit - a.zeit,
  );
  return neuester && vergleicheFassungen(neuester.version, aktuelleVersion) > 0 ? neuester : null;
}
