import { dateistueck } from '../dateien/dateistueck.ts';
import { dateistand } from '../dateien/nachsehen.ts';

/** How each page of an Ogg file begins. */
const SEITE = 'OggS';
/** In a page: whether a track begins with it, and the number of its track. */
const ART_AB = 5;
const ERSTE = 2;
const SPUR_AB = 14;
/** More than the longest page. */
const ENDE = 128 * 1024;

async function dateiende(datei: string): Promise<Buffer> {
  const { size } = await dateistand(datei);
  return dateistueck(datei, Math.max(0, size - ENDE), ENDE);
}

/**
 * Whether an Ogg file has several sounds one behind the other, as recordings of web radio do: one for each song. The last
 * page then belongs to a track that doesn't begin with the file.
 */
export async function hatMehrereTeile(datei: string, kopf: Buffer): Promise<boolean> {
  const spuren = new Set<number>();
  for (let ab = 0; kopf.indexOf(SEITE, ab) === ab && kopf[ab + ART_AB]! & ERSTE; ) {
    spuren.add(kopf.readUInt32LE(ab + SPUR_AB));
    ab = kopf.indexOf(SEITE, ab + 1);
    if (ab < 0) break;
  }
  if (!spuren.size) return false;
  const ende = await dateiende(datei);
  const letzte = ende.lastIndexOf(SEITE);
  return (
    letzte >= 0 && letzte + SPUR_AB + 4 <= ende.length && !spuren.has(ende.readUInt32LE(letzte + SPUR_AB))
  );
}
