import { writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { wegraeumen } from '../ablage/reste.ts';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import { vollzaehligSchreiben } from './vollzaehlig.ts';

/** A part of the film, and how many pictures the film has up to its end. */
export interface Filmteil {
  datei: string;
  bis: number;
}

/**
 * Joins the parts of a film and its sound as they are. Each part goes as soon as it has been read: the film finds room
 * where it wouldn't find it twice.
 */
export async function zusammenfuegen(
  teile: readonly Filmteil[],
  ton: string,
  ziel: string,
  form: readonly string[],
  signal: AbortSignal,
): Promise<void> {
  const liste = join(dirname(ziel), 'strecken.txt');
  await writeFile(liste, teile.map(({ datei }) => `file ${basename(datei)}\n`).join(''));
  const oft = (await ffmpegHilfe('long')).includes('-stats_period') ? ['-stats_period', '0.05'] : [];
  const uebrig = [...teile];
  const gelesen = (bilder: number) => {
    // Once a picture of the next part is written, the one before it is closed.
    while (uebrig.length > 1 && uebrig[0]!.bis < bilder) void wegraeumen(uebrig.shift()!.datei);
  };
  await vollzaehligSchreiben(
    [...oft, '-f', 'concat', '-i', liste, '-i', ton, '-c', 'copy', ...form, ziel],
    teile.at(-1)!.bis,
    (_sekunden, bilder) => gelesen(bilder),
    { signal, einmalig: true },
  );
}
