import { isAbsolute, join, resolve } from 'node:path';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import { CACHE_GB } from '../../src/lib/einstellungen/cachegrenze.ts';
import { brauchbareEinstellungen } from '../../src/lib/einstellungen/form.ts';
import type { Einstellungswerte } from '../../src/lib/einstellungen/typen.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { ordnerAnlegen } from '../dateien/nachsehen.ts';
import { manifest } from '../fassung.ts';
import type { Benutzerordner } from '../schale/schale.ts';

export const settingsFile = (ordner: Benutzerordner): string => join(ordner.daten, 'einstellungen.json');

function standardSettings(ordner: Benutzerordner): Einstellungswerte {
  return {
    projektOrdner: join(ordner.dokumente, 'Velmo'),
    exportOrdner: ordner.videos ?? ordner.dokumente,
    autoSpeichern: true,
    autoSekunden: 4,
    vorschauQualitaet: 'halb',
    standardFormat: 'YouTube 1080p 30',
    ghRepo: releaseRepository(),
    updateQuelle: '',
    updateBeimStart: true,
    cacheGrenzeGb: CACHE_GB.sonst,
  };
}

const datei = (ordner: Benutzerordner) =>
  jsonDatei<Partial<Einstellungswerte>>(
    settingsFile(ordner),
    (roh) => (istDatensatz(roh) ? roh : undefined),
    () => ({}),
    2,
  );

/** The defaults overlaid with what the file says in its right form; read anew each time. */
export async function readSettings(ordner: Benutzerordner): Promise<Einstellungswerte> {
  return { ...standardSettings(ordner), ...brauchbareEinstellungen(await datei(ordner).lesen()) };
}

/** Overlays the stored settings; what only replies carry is never stored. */
export async function settingsSchreiben(
  ordner: Benutzerordner,
  werte: Partial<Einstellungswerte> & { cacheOrdner?: unknown; cacheBytes?: unknown },
): Promise<void> {
  const { cacheOrdner: _ordner, cacheBytes: _bytes, ...neu } = werte;
  await datei(ordner).aendern((alt) => ({ ...standardSettings(ordner), ...alt, ...neu }));
}

const GIB = 1024 ** 3;

/** Upper limit of the cache folder in bytes. */
export function cacheGrenzeBytes({ cacheGrenzeGb }: { cacheGrenzeGb?: unknown }): number {
  const zahl = Number(cacheGrenzeGb ?? Number.NaN);
  return Math.round(
    (Number.isFinite(zahl) ? begrenzt(zahl, CACHE_GB.min, CACHE_GB.max) : CACHE_GB.sonst) * GIB,
  );
}

/** Folder that the settings name; `sonst` when they leave it blank or name none of this machine. */
async function gewaehlterOrdner(
  ordner: Benutzerordner,
  schluessel: 'projektOrdner' | 'exportOrdner' | 'modellOrdner',
  sonst: string,
): Promise<string> {
  const pfad = (await readSettings(ordner))[schluessel]?.trim() ?? '';
  return isAbsolute(pfad) ? resolve(pfad) : sonst;
}

/** Folder of automatically saved projects. */
export const projektOrdner = (ordner: Benutzerordner): Promise<string> =>
  gewaehlterOrdner(ordner, 'projektOrdner', ordner.dokumente);

/** Folder that exports go to unless the user picks another. */
export const exportOrdner = (ordner: Benutzerordner): Promise<string> =>
  gewaehlterOrdner(ordner, 'exportOrdner', ordner.videos ?? ordner.dokumente);

/** Folder of the local models; made when missing. */
export async function modellOrdner(ordner: Benutzerordner): Promise<string> {
  const pfad = await gewaehlterOrdner(ordner, 'modellOrdner', join(ordner.daten, 'modelle'));
  await ordnerAnlegen(pfad).catch(() => {});
  return pfad;
}

/** "owner/repository" of the package description's release entry; empty without one. */
export function releaseRepository(): string {
  const eintraege = [manifest().build?.publish].flat().filter(istDatensatz);
  const { owner, repo } = eintraege.find((eintrag) => eintrag.provider === 'github') ?? {};
  return owner && repo && owner !== 'DEIN-GITHUB-NAME' ? `${owner}/${repo}` : '';
}

/** Browser that the settings name; empty for any. */
export const gewaehlterBrowser = async (ordner: Benutzerordner): Promise<string> =>
  (await readSettings(ordner)).browser?.trim() ?? '';
