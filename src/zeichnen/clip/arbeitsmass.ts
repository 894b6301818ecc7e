import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Stift } from '../stift.ts';

/** What bounds the work on a clip's picture. */
export interface Arbeitsrahmen {
  /** The project's frame. */
  rahmen: Pixelmass;
  /** Longest side, in pixels, at which a picture is worth computing. */
  arbeitsmass: number;
  /**
   * Called when a slow graphics card only managed a smaller picture than shows. Without it every picture is as exact
   * as in the film, however long it takes.
   */
  vergroebert?: () => void;
}

/** Size at which a picture is computed: never enlarged, and no longer than the working size. */
export function arbeitsgroesse({ b, h }: Pixelmass, arbeitsmass: number, teiler = 1): Pixelmass {
  const k = Math.min(1, arbeitsmass / Math.max(b, h)) / teiler;
  return { b: Math.max(2, Math.round(b * k)), h: Math.max(2, Math.round(h * k)) };
}

/** Steps in which a picture's working size doubles: every new size takes new memory, and some clips grow all the time. */
const STUFEN = 4;

/** The working size of a picture that shows `laenge` pixels long on a surface: more than that nobody would see. */
export function sichtbaresMass({ canvas }: Stift, laenge: number, arbeitsmass: number): number {
  const flaeche = Math.max(canvas.width, canvas.height);
  const stufe = Math.ceil(STUFEN * Math.log2(laenge / flaeche) - 0.01);
  return Math.min(arbeitsmass, flaeche * 2 ** (stufe / STUFEN));
}
