import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Probeergebnis } from '../../src/lib/medien/typen.ts';
import { cacheDir, ganzeDatei, MINDESTENS } from './cache.ts';
import { plane } from './planer.ts';
import { alsDatenadresse, einzelbildSchreiben, thumbnail } from './vorschau.ts';

const HOEHE = 320;

/** What the picture of a file's tile depends on. */
export type Kachelangaben = Pick<Probeergebnis, 'kind' | 'duration' | 'inhaltAbdruck'>;

/** Recordings of phones begin nearly black, so the frame is taken a little way in. */
export function kachelzeit({ kind, duration }: Pick<Kachelangaben, 'kind' | 'duration'>): number {
  return kind === 'image' || duration <= 2 ? 0 : Math.min(3, 0.12 * duration);
}

/** The frame at a second, which the cache knows by what is in the file. */
function bildBei(datei: string, zeit: number, abdruck: string): Promise<string> {
  if (!abdruck) return thumbnail(datei, zeit, HOEHE);
  const ziel = join(cacheDir(), `kb1_${abdruck}_${zeit}.jpg`);
  return plane('klein', ziel, async () => {
    await ganzeDatei(ziel, MINDESTENS.bild, (teil) => einzelbildSchreiben(datei, zeit, HOEHE, teil));
    return alsDatenadresse(await readFile(ziel));
  });
}

/**
 * The picture for a file's tile as a JPEG data address; null where there is none. Project files leave it to the cache,
 * so it has to come from there also while the file's drive is gone, or after the file has moved.
 */
export async function kachelbild(datei: string, angaben: Kachelangaben): Promise<string | null> {
  const zeit = kachelzeit(angaben);
  const bild = await bildBei(datei, zeit, angaben.inhaltAbdruck).catch(() => null);
  return bild ?? (zeit > 0 ? bildBei(datei, 0, angaben.inhaltAbdruck).catch(() => null) : null);
}
