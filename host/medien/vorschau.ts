import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { ausschnitt } from './ausschnitt.ts';
import { befund } from './befund.ts';
import { bildkette } from './bildkette.ts';
import { cacheDir, ganzeDatei, MINDESTENS, schluessel } from './cache.ts';
import { dateiSchreiben } from './lauf.ts';
import { plane } from './planer.ts';
import { alsJpeg, erstesBild } from './spuren.ts';

/** A JPEG as the data address that a page shows. */
export const alsDatenadresse = (jpeg: Buffer): string => `data:image/jpeg;base64,${jpeg.toString('base64')}`;

/** How a frame is read. */
interface Bildwahl {
  /** With one thread many frames side by side cost the least time in all. */
  faeden?: number;
  /**
   * Takes the one before it that the file has whole, where it can jump there: all others are built on that, which costs a
   * second of decoding with films of phones.
   */
  ungefaehr?: boolean;
}

/** Writes the frame at a second of a file as a JPEG; beyond the end that may stay empty. */
export async function einzelbildSchreiben(
  datei: string,
  zeit: number,
  hoehe: number,
  ziel: string,
  { faeden = 0, ungefaehr = false }: Bildwahl = {},
): Promise<void> {
  const eingabe = [
    ...['-threads', String(faeden)],
    ...(ungefaehr ? ['-skip_frame', 'nokey', '-noaccurate_seek'] : []),
    ...(await ausschnitt(datei, { von: zeit })),
  ];
  const filter = bildkette(await befund(datei), `-2:${hoehe}`, 'jpeg');
  // What comes before the asked second would be dropped for its time.
  const bild = erstesBild(ungefaehr ? `setpts=0,${filter}` : filter, ziel, alsJpeg(4));
  await dateiSchreiben([...eingabe, ...bild]);
}

/** One frame, outside the planner. */
export async function einzelbildRechnen(
  datei: string,
  zeit: number,
  hoehe: number,
  wahl: Bildwahl = {},
): Promise<string> {
  const welches = `${zeit}@${hoehe}${wahl.ungefaehr ? ' ungefähr' : ''}`;
  const ziel = join(cacheDir(), `th4_${await schluessel(datei, welches)}.jpg`);
  await ganzeDatei(
    ziel,
    MINDESTENS.bild,
    (teil) => einzelbildSchreiben(datei, zeit, hoehe, teil, wahl),
    'An dieser Stelle hat die Datei kein Bild.',
  );
  return alsDatenadresse(await readFile(ziel));
}

/** The frame at a second of a file as a JPEG data address; fails beyond the end. */
export function thumbnail(datei: string, zeit: number, hoehe = 120): Promise<string> {
  return plane('klein', `bild|${datei}|${zeit}|${hoehe}`, () => einzelbildRechnen(datei, zeit, hoehe));
}
