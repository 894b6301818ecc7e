import { createHash } from 'node:crypto';
import { open, readFile, rm } from 'node:fs/promises';
import { dirname, extname, join, win32 } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { Melder } from '../../src/lib/updates/typen.ts';
import { nachsehen } from '../dateien/nachsehen.ts';

/** An update that arrived in parts, as the small file beside them describes it. */
export interface Teilebeschreibung {
  ordner: string;
  /** File that the parts make up, and the parts in their order; all in `ordner`. */
  ziel: string;
  teile: string[];
  /** What the joined file must be like; missing for anything. */
  groesse: number | undefined;
  md5: string | undefined;
  system: string;
  version: string;
}

/** A description is a few lines. */
const HOECHSTENS = 1024 * 1024;
const EIGENE = /^velmo/i;
const SYSTEME: Record<string, string> = { win32: 'Windows', darwin: 'den Mac', linux: 'Linux' };

/** The version that a file name tells; empty without one. */
export const versionAusName = (name: string): string => /\d+\.\d+(\.\d+)?/.exec(name)?.[0] ?? '';

/** The last component of what a description calls a file, however folders are written; null when it leads elsewhere. */
function nameDarin(roh: unknown): string | null {
  const name = typeof roh === 'string' ? win32.basename(roh).trim() : '';
  // biome-ignore lint/suspicious/noControlCharactersInRegex: They are what must not pass.
  return /^\.*$|[\u0000-\u001f:]/.test(name) ? null : name;
}

/** Reads a description; null when it is damaged or names files that it must not touch. */
export async function leseTeile(pfad: string): Promise<Teilebeschreibung | null> {
  const stand = await nachsehen(pfad);
  if (!stand?.isFile() || stand.size > HOECHSTENS) return null;
  let roh: unknown;
  try {
    roh = JSON.parse(await readFile(pfad, 'utf8'));
  } catch {
    return null;
  }
  if (!istDatensatz(roh) || !Array.isArray(roh.teile)) return null;
  const ziel = nameDarin(roh.ziel);
  const teile = roh.teile.map(nameDarin).filter((name) => name !== null);
  if (!ziel || !/^\.(exe|zip|dmg)$/i.test(extname(ziel))) return null;
  if (teile.length === 0 || teile.length < roh.teile.length) return null;
  // Else the joined file would be read while it is written, or go with the parts.
  const namen = new Set(teile.map((name) => name.toLowerCase()));
  if (namen.size < teile.length || [ziel, zusammen(ziel)].some((name) => namen.has(name.toLowerCase())))
    return null;
  return {
    ordner: dirname(pfad),
    ziel,
    teile,
    groesse: Number(roh.groesse) || undefined,
    md5: typeof roh.md5 === 'string' ? roh.md5.trim().toLowerCase() || undefined : undefined,
    system: typeof roh.system === 'string' ? roh.system : 'win32',
    version: typeof roh.version === 'string' && roh.version ? roh.version : versionAusName(ziel),
  };
}

const zusammen = (ziel: string) => `${ziel}.zusammen`;

/** Sizes of the parts; null for a missing one. */
const groessen = ({ ordner, teile }: Teilebeschreibung) =>
  Promise.all(teile.map(async (name) => (await nachsehen(join(ordner, name)))?.size ?? null));

/** Whether parts are for this system, and all there. */
export const teilePassen = async (beschreibung: Teilebeschreibung, system: string): Promise<boolean> =>
  beschreibung.system === system && !(await groessen(beschreibung)).includes(null);

/** The file that the parts made up; `teileEntfernen` is for when they are no longer needed. */
interface Zusammengesetzt {
  pfad: string;
  teileEntfernen(): Promise<void>;
}

/** Joins the parts of an update and checks the result. */
export async function setzeZusammen(
  pfad: string,
  melde: Melder,
  { system = process.platform, signal }: { system?: NodeJS.Platform; signal?: AbortSignal } = {},
): Promise<Zusammengesetzt> {
  const beschreibung = await leseTeile(pfad);
  if (!beschreibung) throw new Error('Die Teile-Beschreibung ist beschädigt.');
  const { ordner, teile, groesse, md5 } = beschreibung;
  if (beschreibung.system !== system) {
    const wort = (eines: string) => SYSTEME[eines] ?? eines;
    throw new Error(`Diese Teile sind für ${wort(beschreibung.system)}, nicht für ${wort(system)}.`);
  }
  const bytes = await groessen(beschreibung);
  const fehlend = teile.filter((_name, i) => bytes[i] === null);
  if (fehlend.length > 0) throw new Error(`Es fehlen Teile: ${fehlend.join(', ')}`);

  const ziel = join(ordner, beschreibung.ziel);
  if (!EIGENE.test(beschreibung.ziel) && (await nachsehen(ziel)))
    throw new Error(`„${beschreibung.ziel}" gibt es in diesem Ordner schon. Benenne die Datei zuerst um.`);

  const gesamt = groesse ?? bytes.reduce<number>((summe, eines) => summe + (eines ?? 0), 0);
  const summe = createHash('md5');
  const neu = zusammen(ziel);
  await rm(neu, { force: true });
  const datei = await open(neu, 'wx');
  try {
    let geschrieben = 0;
    for (const [i, name] of teile.entries()) {
      signal?.throwIfAborted();
      const inhalt = await readFile(join(ordner, name));
      summe.update(inhalt);
      await datei.appendFile(inhalt);
      geschrieben += inhalt.length;
      const anteil = Math.min(1, geschrieben / (gesamt || 1));
      melde(`Update wird zusammengesetzt… (${i + 1} von ${teile.length})`, Math.round(5 + anteil * 70));
    }
    if (groesse !== undefined && geschrieben !== groesse)
      throw new Error('Die Teile sind unvollständig (Größe stimmt nicht).');
    if (md5 !== undefined && summe.digest('hex') !== md5)
      throw new Error('Die Prüfsumme stimmt nicht - ein Teil ist beschädigt.');
    await datei.sync();
    await datei.close();
    await umbenennen(neu, ziel);
  } catch (fehler) {
    await datei.close().catch(() => {});
    await rm(neu, { force: true }).catch(() => {});
    throw fehler;
  }
  melde('Update geprüft.', 80);
  const teileEntfernen = async () => {
    // Only what was checked replaces its parts, and only those that are surely parts of Velmo go.
    if (groesse === undefined && md5 === undefined) return;
    const eigene = teile.filter((name) => EIGENE.test(name)).map((name) => join(ordner, name));
    for (const datei of [...eigene, pfad]) await rm(datei, { force: true }).catch(() => {});
  };
  return { pfad: ziel, teileEntfernen };
}
