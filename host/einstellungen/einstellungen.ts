import { mkdirSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Einstellungswerte } from '../../src/lib/einstellungen/typen.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { manifest } from '../fassung.ts';
import { istDatensatz } from '../hub/eingang.ts';
import type { Benutzerordner } from '../schale/schale.ts';

export const settingsFile = (ordner: Benutzerordner): string => join(ordner.daten, 'einstellungen.json');

export function standardSettings(ordner: Benutzerordner): Einstellungswerte {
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
    cacheGrenzeGb: 8,
  };
}

const datei = (ordner: Benutzerordner) =>
  jsonDatei<Partial<Einstellungswerte>>(
    settingsFile(ordner),
    (roh) => (istDatensatz(roh) ? roh : undefined),
    () => ({}),
    2,
  );

/** The defaults overlaid with the file; read anew each time. */
export async function readSettings(ordner: Benutzerordner): Promise<Einstellungswerte> {
  return { ...standardSettings(ordner), ...(await datei(ordner).lesen()) };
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
  return Math.round((Number.isFinite(zahl) ? Math.min(200, Math.max(1, zahl)) : 8) * GIB);
}

/** Folder of the local models; made when missing. */
export async function modellOrdner(ordner: Benutzerordner): Promise<string> {
  const gewaehlt = (await readSettings(ordner)).modellOrdner;
  const pfad =
    typeof gewaehlt === 'string' && gewaehlt.trim() ? gewaehlt.trim() : join(ordner.daten, 'modelle');
  try {
    mkdirSync(pfad, { recursive: true });
  } catch {}
  return pfad;
}

/** "owner/repository" of the package description's release entry; empty without one. */
export function releaseRepository(programmordner?: string): string {
  const eintraege = [manifest(programmordner).build?.publish].flat().filter(istDatensatz);
  const { owner, repo } = eintraege.find((eintrag) => eintrag.provider === 'github') ?? {};
  return owner && repo && owner !== 'DEIN-GITHUB-NAME' ? `${owner}/${repo}` : '';
}

/** Browser named in the settings, asked before the shell starts. */
export async function browserAusSettings(datenordner: string): Promise<string> {
  try {
    const { browser } = JSON.parse(await readFile(join(datenordner, 'einstellungen.json'), 'utf8'));
    return typeof browser === 'string' ? browser.trim() : '';
  } catch {
    return '';
  }
}
