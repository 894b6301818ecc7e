import { ersterFrame } from '../bild/filmschichten.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { bildrate } from './bildrate.ts';

/**
 * Clip time of the first picture that is drawn of a title or mask that moves: that of the film's first frame with the
 * clip, which lies a little beside its start when the clip begins between two frames. The others follow frame by frame.
 */
export function zeichenbeginn({ start }: Pick<Clip, 'start'>, fps: number): Sekunden<'clip'> {
  const { wert } = bildrate(fps);
  return ersterFrame(start, wert) / wert - start;
}
