import { writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { wegraeumen } from '../ablage/reste.ts';
import { freierPlatz } from '../dateien/freierplatz.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import { vollzaehligSchreiben } from './vollzaehlig.ts';

/** A part of the film, and how many pictures the film has up to its end. */
export interface Filmteil {
  datei: string;
  bis: number;
}

/** Bytes a second at which we hear in time which parts have been read, where there is no room to spare. */
const GEMAECHLICH = 2e8;

/** Options that make FFmpeg tell often how far it is, and read no faster than parts go on a drive that is nearly full. */
async function taktung(teile: readonly Filmteil[], dauer: number) {
  const hilfe = await ffmpegHilfe('long');
  const groessen = await Promise.all(teile.map(async ({ datei }) => (await nachsehen(datei))?.size ?? 0));
  const alles = groessen.reduce((summe, groesse) => summe + groesse, 0);
  const knapp = (await freierPlatz(dirname(teile[0]!.datei))) < alles;
  return {
    // Versions of 2020 know neither.
    oft: hilfe.includes('-stats_period') ? ['-stats_period', '0.05'] : [],
    langsam: knapp && hilfe.includes('-readrate') ? ['-readrate', String((GEMAECHLICH * dauer) / alles)] : [],
  };
}

/**
 * Joins the parts of a film and its sound as they are. Each part goes as soon as it has been read: the film finds room
 * where it wouldn't find it twice.
 */
export async function zusammenfuegen(
  teile: readonly Filmteil[],
  ton: string,
  ziel: string,
  { dauer, form }: { dauer: number; form: readonly string[] },
  signal: AbortSignal,
): Promise<void> {
  const liste = join(dirname(ziel), 'strecken.txt');
  await writeFile(liste, teile.map(({ datei }) => `file ${basename(datei)}\n`).join(''));
  const { oft, langsam } = await taktung(teile, dauer);
  const uebrig = [...teile];
  const gelesen = (bilder: number) => {
    // Once a picture of the next part is written, the one before it is closed.
    while (uebrig.length > 1 && uebrig[0]!.bis < bilder) void wegraeumen(uebrig.shift()!.datei);
  };
  await vollzaehligSchreiben(
    [...oft, ...langsam, '-f', 'concat', '-i', liste, ...langsam, '-i', ton, '-c', 'copy', ...form, ziel],
    teile.at(-1)!.bis,
    (_sekunden, bilder) => gelesen(bilder),
    { signal, einmalig: true },
  );
}
