import { createHash } from 'node:crypto';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { dateistand } from '../dateien/nachsehen.ts';
import { ausschnitt } from '../medien/ausschnitt.ts';
import { befund } from '../medien/befund.ts';
import { bildkette, quadratisch } from '../medien/bildkette.ts';
import { cacheDir, ganzeDatei, MINDESTENS } from '../medien/cache.ts';
import { dateiSchreiben } from '../medien/lauf.ts';
import { ansehen } from '../medien/lesbar.ts';
import { plane } from '../medien/planer.ts';
import { alsJpeg, erstesBild } from '../medien/spuren.ts';

const HOEHE = 132;
/** A drive that takes longer for one picture keeps the place from all others. */
const FRIST_MS = 60_000;

/** The folder of the cache with the library's small pictures. */
export const miniaturOrdner = (): string => join(cacheDir(), 'bibliothek');

async function rechnen(pfad: string, quelle: string, abbruch: AbortSignal): Promise<string> {
  const { size, mtimeMs } = await dateistand(pfad);
  const gefunden = await befund(quelle);
  const { standbild, transparent, dauer } = gefunden;
  const von = standbild ? 0 : Math.min(1, (dauer || 1) / 3);
  // A JPEG would lose the transparency.
  const [endung, filter, guete] = transparent
    ? ['png', `${quadratisch()},scale=-2:${HOEHE},format=rgba`, []]
    : ['jpg', bildkette(gefunden, `-2:${HOEHE}`, 'jpeg'), alsJpeg(4)];
  const kennung = createHash('md5')
    .update(`${pfad}|${size}|${Math.round(mtimeMs)}|${HOEHE}`)
    .digest('hex');

  await mkdir(miniaturOrdner(), { recursive: true });
  const schreiben = async (teil: string) => {
    const signal = AbortSignal.any([abbruch, AbortSignal.timeout(FRIST_MS)]);
    await dateiSchreiben([...(await ausschnitt(quelle, { von })), ...erstesBild(filter, teil, guete)], {
      signal,
    });
  };
  return ganzeDatei(
    join(miniaturOrdner(), `bib_${kennung}.${endung}`),
    MINDESTENS.bild,
    schreiben,
    'Miniatur blieb leer',
  );
}

/**
 * Makes the small picture of a video or photo, unless it is there, and gives its path. `lesbar` is the same picture in a
 * file that FFmpeg reads, where somebody has one.
 */
export const miniatur = (pfad: string, signal?: AbortSignal, lesbar?: string): Promise<string> =>
  plane(
    'neben',
    `bibthumb:${pfad}`,
    (arbeit) => {
      const machen = (quelle: string) => rechnen(pfad, quelle, arbeit.signal);
      return lesbar ? machen(lesbar) : ansehen(pfad, machen);
    },
    { signal },
  );
