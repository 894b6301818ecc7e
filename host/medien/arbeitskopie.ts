import { join } from 'node:path';
import { dauertLange } from '../../src/lib/medien/arbeitskopie.ts';
import type { Tonspur } from '../../src/lib/ton/seiten.ts';
import { freierPlatz } from '../dateien/freierplatz.ts';
import { BLEIBT_FREI, solangePlatzIst } from '../dateien/platzwache.ts';
import { ausschnitt } from './ausschnitt.ts';
import { type Befund, befund } from './befund.ts';
import { bildkette } from './bildkette.ts';
import { ARBEITSKOPIE, cacheDir, ganzeDatei, MINDESTENS, schluessel, vorhanden } from './cache.ts';
import { cacheBegrenzen, cacheVielleichtAufraeumen } from './cachegrenze.ts';
import { steteBildrate } from './ffprobe.ts';
import { dateiSchreiben } from './lauf.ts';
import { plane } from './planer.ts';
import { aufZweiKanaele, BILDSPUR, IM_TAKT, TONSPUR } from './spuren.ts';
import { tonspurVon } from './ton/seiten.ts';

type Kopieart = 'video' | 'audio';

/** Bytes above an empty copy and below that of a single frame or a click: short sounds are copies too. */
const NICHT_LEER = 1024;

/** At most 1080 on the short side and even on both, which the encoder demands; never enlarged. */
const GROESSE = (() => {
  const kurz = (seite: string) => `trunc(min(1080,${seite})/2)*2`;
  return `'if(gt(iw,ih),-2,${kurz('iw')})':'if(gt(iw,ih),${kurz('ih')},-2)'`;
})();

const AAC = ['-c:a', 'aac', '-b:a', '128k'];
const H264 = ['-c:v', 'libx264', '-preset', 'veryfast', '-crf', '20', '-pix_fmt', 'yuv420p', '-g', '30'];
/** The one form in which browsers play a transparent picture; in this mode it costs no more time than the other. */
const VP9 = [
  ...['-c:v', 'libvpx-vp9', '-deadline', 'realtime', '-cpu-used', '8', '-row-mt', '1'],
  ...['-crf', '24', '-b:v', '0', '-pix_fmt', 'yuva420p', '-g', '30'],
];

/** Endings of the copies; a transparent picture gets the second. */
const ENDUNGEN: Record<Kopieart, readonly string[]> = { audio: ['m4a'], video: ['mp4', 'webm'] };

/** More pictures a second than this no monitor shows. */
const RATE_HOECHSTENS = 60;

/** The file's own rate, so that nothing judders; a faster one is divided evenly. */
function kopierate({ bild }: Befund): number {
  const rate = steteBildrate(bild);
  return rate / Math.max(1, Math.ceil(rate / RATE_HOECHSTENS - 0.01));
}

function kodierung(quelle: Befund, art: Kopieart, spur: Tonspur | undefined): string[] {
  const ton = ['-af', [IM_TAKT, ...aufZweiKanaele(spur)].join(','), '-ar', '48000', '-ac', '2'];
  if (art === 'audio') return ['-map', `0:${TONSPUR}`, ...ton, ...AAC];
  const filter = [
    bildkette(quelle, GROESSE, 'video'),
    // A picture that begins after the sound stands still until then.
    `fps=${kopierate(quelle)}:start_time=0`,
    // Players that find no word about the colours guess.
    'setparams=range=tv:color_primaries=bt709:color_trc=bt709:colorspace=bt709',
  ];
  const form = quelle.transparent ? [...VP9, '-c:a', 'libopus', '-b:a', '128k'] : [...H264, ...AAC];
  return ['-map', `0:${BILDSPUR}`, '-map', `0:${TONSPUR}?`, '-vf', filter.join(','), ...form, ...ton];
}

/**
 * Path of a copy that plays smoothly in place of the file; encoded when none exists. After a new one
 * the cache folder is trimmed to `grenze` bytes.
 */
export async function proxy(datei: string, art: Kopieart, grenze: () => Promise<number>): Promise<string> {
  const ton = await tonspurVon(datei);
  const klang = ton?.seiten === 'getrennt' ? `${art}|beide Seiten` : art;
  const name = join(cacheDir(), ARBEITSKOPIE + (await schluessel(datei, klang)));
  // Opening a project must not wait behind new encodes when its copies exist.
  for (const endung of ENDUNGEN[art]) {
    if (await vorhanden(`${name}.${endung}`, MINDESTENS.video)) return `${name}.${endung}`;
  }
  const quelle = await befund(datei);
  const lang = art === 'video' && dauertLange(quelle.dauer);
  return plane(lang ? 'lang' : 'gross', `kopie|${datei}|${art}`, async ({ signal }) => {
    if ((await freierPlatz(cacheDir())) < BLEIBT_FREI) await cacheBegrenzen(await grenze());
    const ziel = `${name}.${ENDUNGEN[art][quelle.transparent ? 1 : 0] ?? ENDUNGEN[art][0]}`;
    await ganzeDatei(
      ziel,
      MINDESTENS.video,
      async (teil) => {
        const eingabe = await ausschnitt(datei, { nurTon: art === 'audio' });
        const schreiben = (ende: AbortSignal) =>
          dateiSchreiben([...eingabe, ...kodierung(quelle, art, ton), teil], {
            signal: ende,
            nachrangig: true,
          });
        await (lang ? solangePlatzIst(cacheDir(), signal, schreiben) : schreiben(signal));
      },
      'Die Arbeitskopie ist leer geblieben.',
      NICHT_LEER,
    );
    await cacheVielleichtAufraeumen(grenze);
    return ziel;
  });
}
