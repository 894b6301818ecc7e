import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { cacheDir, ganzeDatei, MINDESTENS, schluessel } from './cache.ts';
import { hdrKette } from './hdr.ts';
import { dateiSchreiben } from './lauf.ts';
import { plane } from './planer.ts';
import { bildart } from './probe.ts';

/** Input options that bring `ffmpeg` to a second of a file's picture. */
export async function sprungZu(datei: string, zeit: number): Promise<string[]> {
  // A photo has its one frame at 0, and a jump would run past it.
  return zeit <= 0 || (await bildart(datei)).standbild ? [] : ['-ss', String(zeit)];
}

/** Filters that bring a file's frames to a height, in colours that a screen shows. */
export async function verkleinern(datei: string, hoehe: number): Promise<string> {
  return [`scale=-2:${hoehe}`, hdrKette((await bildart(datei)).hdr)].filter(Boolean).join(',');
}

/** A JPEG file as the data address that a page shows. */
export async function alsDatenadresse(jpeg: string): Promise<string> {
  return `data:image/jpeg;base64,${(await readFile(jpeg)).toString('base64')}`;
}

/** One frame, outside the planner. With `faeden` 1 many frames side by side cost the least time in all. */
export async function bildRechnen(datei: string, zeit: number, hoehe: number, faeden = 0): Promise<string> {
  const ziel = join(cacheDir(), `th3_${schluessel(datei, `${zeit}@${hoehe}`)}.jpg`);
  await ganzeDatei(
    ziel,
    MINDESTENS.bild,
    async (teil) => {
      const eingabe = ['-threads', String(faeden), ...(await sprungZu(datei, zeit)), '-i', datei];
      const filter = await verkleinern(datei, hoehe);
      const ausgabe = ['-frames:v', '1', '-vf', filter, '-q:v', '4', '-update', '1', teil];
      await dateiSchreiben([...eingabe, ...ausgabe]);
    },
    'An dieser Stelle hat die Datei kein Bild.',
  );
  return alsDatenadresse(ziel);
}

/** The frame at a second of a file as a JPEG data address; fails beyond the end. */
export function thumbnail(datei: string, zeit: number, hoehe = 120): Promise<string> {
  return plane('klein', `bild|${datei}|${zeit}|${hoehe}`, () => bildRechnen(datei, zeit, hoehe));
}
