import { writeFile } from 'node:fs/promises';
import { GENAU } from '../../src/lib/farbe/eingang.ts';
import { Lauffehler } from '../medien/lauf.ts';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import type { Filtergraph } from './filtergraph.ts';

/** For every conversion that FFmpeg adds by itself. Without it, RGB would become video by the matrix of old television. */
const SKALIERER = `sws_${GENAU}:out_color_matrix=bt709`;

/**
 * From version 7 on FFmpeg knows the matrix and the range of every stream. It would give a video the range of the photos in
 * it, and other colours to RGB that changes its size if it was told a matrix. Older ones have to be told, but would squeeze
 * masks for the sake of a range.
 */
const gelesen = async () =>
  (await ffmpegHilfe('filter=format')).includes('color_ranges') ? 'out_range=tv' : 'in_color_matrix=bt709';

/** The option that reads a graph from a file, up to FFmpeg 7 and since then. */
const [FRUEHER, HEUTE] = ['-filter_complex_script', '-/filter_complex'];

/** Puts a graph into a file, since a command line may be too short for it, and gives the arguments that read it there. */
export async function graphAblegen(graph: Filtergraph, datei: string): Promise<string[]> {
  const text = `${SKALIERER}:${await gelesen()};\n${graph}`;
  if (process.env.VELMO_FILTER_LOG) console.log(`--- filter_complex ---\n${text}\n----------------------`);
  await writeFile(datei, text);
  return [(await ffmpegHilfe('long')).includes(FRUEHER) ? FRUEHER : HEUTE, datei];
}

/** A run that has failed, with the graph that it had to compute. */
export class Graphfehler extends Lauffehler {
  constructor(
    cause: Lauffehler,
    readonly graph: string,
  ) {
    super(cause.message, { cause });
  }
}

/** Adds its graph to the failure of a run. */
export const mitGraph = (graph: Filtergraph) => (fehler: unknown) => {
  throw fehler instanceof Lauffehler ? new Graphfehler(fehler, String(graph)) : fehler;
};
