import { open } from 'node:fs/promises';
import { join } from 'node:path';
import { ausschnitt } from './ausschnitt.ts';
import { cacheDir, ganzeDatei, schluessel } from './cache.ts';
import { dateiSchreiben } from './lauf.ts';
import { alsZahlen, IM_TAKT } from './spuren.ts';
import { tonspurVon } from './ton/seiten.ts';

/** Else several channels would come out louder than each of them, up to beyond the full level. */
const NICHT_LAUTER = 'rematrix_maxval=1';

/** Three hours are 690 MB, so the file is read into the one buffer that is handed on. */
async function lesen(pfad: string): Promise<ArrayBuffer> {
  const griff = await open(pfad);
  try {
    const bytes = new Uint8Array((await griff.stat()).size);
    for (let stelle = 0; stelle < bytes.length; ) {
      const { bytesRead } = await griff.read(bytes, stelle, bytes.length - stelle, stelle);
      if (bytesRead === 0) throw new Error('Der Ton ließ sich nicht ganz lesen.');
      stelle += bytesRead;
    }
    return bytes.buffer;
  } finally {
    await griff.close();
  }
}

/**
 * The sound of a range as speech recognition takes it: mono, 16,000 samples a second, 32-bit floats.
 * `bis` at or before `von` means to the end.
 */
export async function rohton(datei: string, von: number, bis: number): Promise<ArrayBuffer> {
  const ziel = join(cacheDir(), `pc5_${await schluessel(datei, `${von}-${bis}`)}.raw`);
  await ganzeDatei(ziel, 0, async (teil) => {
    const eingabe = await ausschnitt(datei, { von, bis, nurTon: true });
    const ton = await tonspurVon(datei);
    const zahlen = alsZahlen(ton, 16_000, 'f32le', `${IM_TAKT}:${NICHT_LAUTER}`);
    return dateiSchreiben([...eingabe, ...zahlen, teil]);
  });
  return lesen(ziel);
}
