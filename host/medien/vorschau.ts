import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { cacheDir, ganzeDatei, MINDESTENS, schluessel } from './cache.ts';
import { hdrKette } from './hdr.ts';
import { run } from './lauf.ts';
import { plane } from './planer.ts';
import { bildart } from './probe.ts';
import { FFMPEG } from './programme.ts';

/** How the frames of a file are read for the screen: the jump to a second, and the way to a given height. */
export async function lesart(datei: string, ab: number, hoehe: number) {
  const { hdr, standbild } = await bildart(datei);
  return {
    // A photo has its one frame at 0, and a jump would run past it.
    sprung: standbild || ab <= 0 ? [] : ['-ss', String(ab)],
    filter: [`scale=-2:${hoehe}`, hdrKette(hdr)].filter(Boolean).join(','),
  };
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
      const { sprung, filter } = await lesart(datei, zeit, hoehe);
      const eingabe = ['-threads', String(faeden), ...sprung, '-i', datei];
      const ausgabe = ['-frames:v', '1', '-vf', filter, '-q:v', '4', '-update', '1', teil];
      await run(FFMPEG, ['-y', '-hide_banner', '-loglevel', 'error', ...eingabe, ...ausgabe]);
    },
    'An dieser Stelle hat die Datei kein Bild.',
  );
  return alsDatenadresse(ziel);
}

/** The frame at a second of a file as a JPEG data address; fails beyond the end. */
export function thumbnail(datei: string, zeit: number, hoehe = 120): Promise<string> {
  return plane('klein', `bild|${datei}|${zeit}|${hoehe}`, () => bildRechnen(datei, zeit, hoehe));
}
