import { readdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { vergleicheFassungen } from '../../src/lib/updates/fassungen.ts';
import type { Updatefund } from '../../src/lib/updates/typen.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { PROGRAMMORDNER } from '../fassung.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { INSTALLATION, type Installation } from './installation.ts';
import { leseTeile, teileDa, versionAusName } from './teile.ts';

type Wo = Pick<Installation, 'system' | 'installiert'>;

/** Where updates are looked for, the user's downloads first. */
export const standardOrdner = ({ downloads }: Pick<Benutzerordner, 'downloads'>): string[] =>
  [...new Set([downloads, dirname(PROGRAMMORDNER), process.cwd()])].filter((ordner) => ordner !== null);

export const istTeileDatei = (name: string): boolean => /^velmo-.*\.teile\.json$/i.test(name);

/** Whether a file of this name is an update that can be applied here. */
export function istUpdateDatei(name: string, { system, installiert }: Wo): boolean {
  if (/^velmo-v\d.*\.zip$/i.test(name)) return !installiert;
  if (system === 'darwin') return /^velmo-.*\.(zip|dmg)$/i.test(name);
  return system === 'win32' && /^velmo-setup-.*\.exe$/i.test(name);
}

const lesen = async (ordner: string) =>
  (await nachsehen(ordner).catch(() => null)) ? readdir(ordner, { withFileTypes: true }).catch(() => []) : [];

/** The newest update in a folder; null when none is newer than `aktuelleVersion`. */
export async function sucheImOrdner(
  ordner: string,
  aktuelleVersion: string,
  wo: Wo = INSTALLATION,
): Promise<Updatefund | null> {
  const inhalt = await lesen(ordner);
  const namen = inhalt.map(({ name }) => name);
  const unterordner = inhalt.filter((eintrag) => eintrag.isDirectory() && /velmo/i.test(eintrag.name));

  const funde: Updatefund[] = [];
  const aufnehmen = async (pfad: string, fund: Pick<Updatefund, 'name' | 'version' | 'art'>) => {
    const stand = await nachsehen(pfad).catch(() => null);
    if (stand?.isFile() && fund.version) funde.push({ pfad, zeit: stand.mtimeMs, ...fund });
  };
  for (const name of namen)
    if (istUpdateDatei(name, wo)) {
      const art = name.slice(-3).toLowerCase() as 'exe' | 'dmg' | 'zip';
      await aufnehmen(join(ordner, name), { name, version: versionAusName(name), art });
    }
  for (const ort of [ordner, ...unterordner.map(({ name }) => join(ordner, name))])
    for (const { name } of ort === ordner ? inhalt : await lesen(ort)) {
      if (!istTeileDatei(name)) continue;
      const teile = await leseTeile(join(ort, name)).catch(() => null);
      if (teile?.system === wo.system && (await teileDa(teile).catch(() => false)))
        await aufnehmen(join(ort, name), { name: teile.ziel, version: teile.version, art: 'teile' });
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
