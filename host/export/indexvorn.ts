import { Lauffehler } from '../medien/lauf.ts';

/** FFmpeg's words for a drive that doesn't let it read what it has written; some network folders are so. */
const NICHT_LESBAR = /for shifting data|Error writing trailer.*Operation not supported/;

/**
 * Lets a run write its file with the index in front, so that players on the net begin at once. Where the drive doesn't
 * allow that, the run is done again without it.
 */
export async function mitIndexVorn(schreiben: (form: readonly string[]) => Promise<void>): Promise<void> {
  try {
    await schreiben(['-movflags', '+faststart']);
  } catch (fehler) {
    if (!(fehler instanceof Lauffehler && NICHT_LESBAR.test(fehler.message))) throw fehler;
    await schreiben([]);
  }
}
