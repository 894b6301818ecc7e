import { writeFile } from 'node:fs/promises';
import { ffmpegHilfe } from './ffmpeghilfe.ts';
import type { Filtergraph } from './filtergraph.ts';

/** The option that reads a graph from a file, up to FFmpeg 7 and since then. */
const [FRUEHER, HEUTE] = ['-filter_complex_script', '-/filter_complex'];

/** Puts a graph into a file, since a command line may be too short for it, and gives the arguments that read it there. */
export async function graphAblegen(graph: Filtergraph, datei: string): Promise<string[]> {
  const text = String(graph);
  if (process.env.VELMO_FILTER_LOG) console.log(`--- filter_complex ---\n${text}\n----------------------`);
  await writeFile(datei, text);
  return [(await ffmpegHilfe('long')).includes(FRUEHER) ? FRUEHER : HEUTE, datei];
}
