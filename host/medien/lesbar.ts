import { mkdir } from 'node:fs/promises';
import { extname, join, parse } from 'node:path';
import { wegraeumen } from '../ablage/reste.ts';
import { HANDYFOTO_EXT } from '../dateien/medienendungen.ts';
import { brauchbar, ganzeDatei, laufordner, MINDESTENS, schluessel } from './cache.ts';
import { fotokopf } from './fotokopf.ts';
import { handyfotoSchreiben, istHandyfoto } from './handyfoto.ts';
import { dateiSchreiben, Lauffehler } from './lauf.ts';
import { hatMehrereTeile } from './oggteile.ts';
import { plane } from './planer.ts';

const FOTO_UNLESBAR = 'HEIC liest dein FFmpeg nicht: als JPEG sichern';

/** Writes all sounds of a file as one. The clock of each begins anew. */
const verbinden = (datei: string, ziel: string) =>
  dateiSchreiben(['-i', datei, '-vn', '-af', 'asetpts=N/SR/TB', '-c:a', 'aac', '-b:a', '256k', ziel]);

/** Looks at a file; at a phone's photo as the import writes it, and what was written for that goes afterwards. */
export async function ansehen<T>(datei: string, tun: (lesbar: string) => Promise<T>): Promise<T> {
  if (!HANDYFOTO_EXT.includes(extname(datei).slice(1).toLowerCase())) return tun(datei);
  const ordner = await laufordner();
  try {
    return await tun(await lesbareDatei(datei, ordner));
  } finally {
    await wegraeumen(ordner);
  }
}

/**
 * Path of a file that browser and FFmpeg read as a whole: a phone's photo and a recording of web radio are written anew
 * into the folder, once; all other files stay where they are.
 */
export async function lesbareDatei(datei: string, ordner: string): Promise<string> {
  // Looks the file up first: a drive that doesn't answer would hold whoever opens one there for good.
  const kennung = (await schluessel(datei)).slice(0, 8);
  const kopf = await fotokopf(datei);
  const foto = istHandyfoto(kopf);
  if (!foto && !(await hatMehrereTeile(datei, kopf))) return datei;
  const ziel = join(ordner, `${parse(datei).name}_${kennung}.${foto ? 'jpg' : 'm4a'}`);
  // Not left to `ganzeDatei`: it would date the file anew, and with it all its previews.
  if (brauchbar(ziel, MINDESTENS.bild)) return ziel;
  const schreiben = (teil: string) => (foto ? handyfotoSchreiben(datei, kopf, teil) : verbinden(datei, teil));
  return plane('klein', `lesbar|${datei}`, async () => {
    await mkdir(ordner, { recursive: true });
    return ganzeDatei(ziel, MINDESTENS.bild, schreiben);
  }).catch((fehler) => {
    if (foto && (fehler instanceof Lauffehler || fehler.cause instanceof Lauffehler))
      throw new Error(FOTO_UNLESBAR, { cause: fehler });
    throw fehler;
  });
}
