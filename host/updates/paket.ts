import { rm } from 'node:fs/promises';
import { extname } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import type { Ladestand, Updatepaket } from '../../src/lib/updates/typen.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { type Dateiwerte, dateiLaden, dateiwerte } from './laden.ts';
import type { Updateumgebung } from './umgebung.ts';

/** What a source says of a package: where it lies, and how to tell that it is the right one. */
export type Paketangaben = Partial<Updatepaket> & Pick<Updatepaket, 'url'>;

/** A package that lies on this machine as its source promised it. */
export interface Geladen extends Dateiwerte {
  pfad: string;
}

const VERWORFEN = 'Die Datei wurde verworfen, deine Installation bleibt unverändert.';

/** Why a file is not the promised one; null when it is. */
function einwand({ bytes, sha256, sha512 }: Paketangaben, werte: Dateiwerte): string | null {
  if (werte.bytes === 0) return 'Es wurde nichts geladen.';
  if (bytes && werte.bytes !== bytes)
    return `Der Download ist unvollständig (${werte.bytes} statt ${bytes} Bytes). ${VERWORFEN}`;
  if (sha512 && werte.sha512 !== sha512)
    return `Die Prüfsumme der geladenen Datei stimmt nicht. ${VERWORFEN}`;
  if (sha256 && werte.sha256 !== sha256.toLowerCase())
    return 'Die geladene Datei stimmt nicht mit der Prüfsumme überein – Download abgebrochen.';
  return null;
}

const ENDUNGEN = ['.exe', '.zip', '.appimage'];

/** A name of our own making: of the one that comes from outside only a known ending counts. */
export function paketname(version: string, { system, prozessor }: Updateumgebung, name = ''): string {
  const endung = extname(name).toLowerCase();
  const uebliche = system === 'win32' ? '.exe' : '.zip';
  const fassung = version.replace(/[^\w.+-]+/g, '_').slice(0, 60) || 'neu';
  return `Velmo-${fassung}-${system}-${prozessor}${ENDUNGEN.includes(endung) ? endung : uebliche}`;
}

/**
 * Loads a package to a path, unless it lies there since an earlier load. What isn't as its source says is refused and
 * gone.
 */
export async function paketLaden(
  paket: Paketangaben,
  pfad: string,
  arbeit: Arbeit<Ladestand>,
): Promise<Geladen> {
  const liegt = (await nachsehen(pfad))?.isFile();
  const vorhanden = liegt && (paket.sha256 || paket.sha512) ? await dateiwerte(pfad) : null;
  if (vorhanden && !einwand(paket, vorhanden)) return { pfad, ...vorhanden };
  // If this load fails, what an older one left must not pass for the new package.
  if (liegt) await rm(pfad);
  const pruefen = (werte: Dateiwerte) => {
    const grund = einwand(paket, werte);
    if (grund) throw new Error(grund);
  };
  return { pfad, ...(await dateiLaden(paket.url, pfad, { ...arbeit, pruefen })) };
}

/** Fails when a loaded package has changed since it was checked: what gets installed is what was loaded. */
export async function unveraendert({ pfad, sha512 }: Geladen): Promise<void> {
  const liegt = (await nachsehen(pfad))?.isFile();
  if (!liegt || (await dateiwerte(pfad)).sha512 !== sha512)
    throw new Error('Die geladene Datei ist nicht mehr die, die geprüft wurde. Lade das Update noch einmal.');
}
