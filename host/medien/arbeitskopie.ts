import { join } from 'node:path';
import { cacheDir, ganzeDatei, MINDESTENS, schluessel, vorhanden } from './cache.ts';
import { cacheVielleichtAufraeumen } from './cachegrenze.ts';
import { hdrKette } from './hdr.ts';
import { dateiSchreiben } from './lauf.ts';
import { plane } from './planer.ts';
import { hdrArt } from './probe.ts';

type Kopieart = 'video' | 'audio';

/** Bytes above an empty copy and below that of a single frame or a click: short sounds are copies too. */
const NICHT_LEER = 1024;

const TON = ['-c:a', 'aac', '-b:a', '128k', '-ar', '48000', '-ac', '2'];

/** At most 1080 on the short side and even on both, which the encoder demands; never enlarged. */
const GROESSE = (() => {
  const kurz = (seite: string) => `trunc(min(1080,${seite})/2)*2`;
  return `scale='if(gt(iw,ih),-2,${kurz('iw')})':'if(gt(iw,ih),${kurz('ih')},-2)'`;
})();

async function kodierung(datei: string, art: Kopieart): Promise<string[]> {
  if (art === 'audio') return ['-vn', ...TON];
  const filter = [GROESSE, 'fps=30', hdrKette(await hdrArt(datei))].filter(Boolean).join(',');
  const bild = ['-c:v', 'libx264', '-preset', 'veryfast', '-crf', '20', '-pix_fmt', 'yuv420p', '-g', '30'];
  return ['-vf', filter, ...bild, ...TON];
}

/**
 * Path of a copy that plays smoothly in place of the file; encoded when none exists. After a new one
 * the cache folder is trimmed to `grenze` bytes.
 */
export async function proxy(datei: string, art: Kopieart, grenze: () => Promise<number>): Promise<string> {
  const ziel = join(cacheDir(), `px4_${schluessel(datei, art)}.${art === 'audio' ? 'm4a' : 'mp4'}`);
  // Opening a project must not wait behind new encodes when its copies exist.
  if (await vorhanden(ziel, MINDESTENS.video)) return ziel;
  return plane('gross', `kopie|${datei}|${art}`, async () => {
    await ganzeDatei(
      ziel,
      MINDESTENS.video,
      async (teil) => {
        const kopie = ['-i', datei, ...(await kodierung(datei, art)), teil];
        await dateiSchreiben(kopie, { nachrangig: true });
      },
      'Die Arbeitskopie ist leer geblieben.',
      NICHT_LEER,
    );
    await cacheVielleichtAufraeumen(grenze);
    return ziel;
  });
}
