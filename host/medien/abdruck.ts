import { createHash } from 'node:crypto';
import { Fristfehler } from '../auftraege/befristet.ts';
import { dateistueck } from '../dateien/dateistueck.ts';
import { dateistand } from '../dateien/nachsehen.ts';

const MIB = 1024 * 1024;

/**
 * Sample fingerprint of a file's content: its size, first and last MiB. It tells another file under the
 * same name without reading gigabytes; empty for an empty or unreadable file. Fails when the drive doesn't answer.
 */
export async function inhaltAbdruck(datei: string): Promise<string> {
  try {
    const { size } = await dateistand(datei);
    if (size === 0) return '';
    const summe = createHash('md5').update(`g${size}`);
    summe.update(await dateistueck(datei, 0, MIB));
    if (size > MIB) summe.update(await dateistueck(datei, Math.max(MIB, size - MIB), MIB));
    return summe.digest('hex').slice(0, 16);
  } catch (fehler) {
    if (fehler instanceof Fristfehler) throw fehler;
    return '';
  }
}
