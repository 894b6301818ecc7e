import { join } from 'node:path';
import { imageSize } from 'image-size';
import { wegraeumen } from '../ablage/reste.ts';
import { bildkette } from './bildkette.ts';
import { laufordner } from './cache.ts';
import { istP3 } from './farbprofil.ts';
import { fragen } from './ffprobe.ts';
import { fotokopf } from './fotokopf.ts';
import { dateiSchreiben, Lauffehler } from './lauf.ts';
import { alsJpeg, erstesBild } from './spuren.ts';

/** How photos of phones begin, whatever their name ends in. Films have other marks, and so have newer pictures. */
const HEIC = /^.{4}ftyp(heic|heix|heim|heis|mif1)/s;

/** Whether a file that begins so is such a photo. */
export const istHandyfoto = (kopf: Buffer): boolean => HEIC.test(kopf.toString('latin1', 0, 12));

/** The longer side of a picture, by what its head says; 0 when that says nothing. */
function langeSeite(kopf: Buffer): number {
  try {
    const { width, height } = imageSize(kopf);
    return Math.max(width, height);
  } catch {
    return 0;
  }
}

/**
 * Writes a photo as a whole. It may be stored in tiles, each of which passes for a track: FFmpeg joins them where neither
 * a track nor a filter is named, so that its colours need a second run.
 */
export async function handyfotoSchreiben(datei: string, kopf: Buffer, ziel: string): Promise<void> {
  const { streams = [] } = await fragen(datei, '-show_streams');
  const bild = streams.find(({ codec_type }) => codec_type === 'video');
  if (bild && istP3(kopf)) bild.color_primaries = 'smpte432';
  const ordner = await laufordner();
  try {
    const ganz = join(ordner, 'ganz.nut');
    await dateiSchreiben(['-i', datei, '-frames:v', '1', '-c:v', 'rawvideo', ganz]);
    const filter = bildkette({ bild, hdr: null, transparent: false }, 'iw:ih', 'jpeg');
    await dateiSchreiben(['-i', ganz, ...erstesBild(filter, ziel, alsJpeg(2))]);
  } finally {
    await wegraeumen(ordner);
  }
  // Older versions take the first tile for the whole picture. A photo may have lost a little at its edges.
  if (langeSeite(await fotokopf(ziel)) < 0.9 * langeSeite(kopf)) throw new Lauffehler('Nur eine Kachel.');
}
