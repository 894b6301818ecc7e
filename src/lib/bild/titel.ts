import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip } from '../projekt/typen.ts';
import { textStilNormal } from '../text/stil.ts';
import { animationBei } from './lage.ts';

/** Font size in project pixels below which a title can't be scaled. */
const KLEINSTE_SCHRIFT = 6;

/** What a clip's animation adds to its place at a time: shares of the frame, a factor and degrees. */
export interface Titelbewegung {
  dx: number;
  dy: number;
  skal: number;
  dreh: number;
}

/** How a finished title is laid over its frame: turned and scaled about its own point, then moved. */
export interface Titellage {
  /** Pixels of the frame. */
  dx: number;
  dy: number;
  skala: number;
  /** Degrees, clockwise. */
  drehung: number;
  /** The title's own point before it is moved. */
  punkt: { x: number; y: number };
}

/** Place, size and turn that a text clip gives its title at clip time `u`, in a frame of `breite` × `hoehe`. */
export function titelLage(
  clip: Clip,
  u: number,
  breite: number,
  hoehe: number,
  bewegung: Titelbewegung = animationBei(clip, u),
): Titellage {
  const { x, y, size } = textStilNormal(clip.text ?? {});
  return {
    dx: (clipWert(clip, 'posX', u) + bewegung.dx) * breite,
    dy: (clipWert(clip, 'posY', u) + bewegung.dy) * hoehe,
    skala: Math.max(KLEINSTE_SCHRIFT / size, clipWert(clip, 'scale', u) * bewegung.skal),
    drehung: clipWert(clip, 'rotation', u) + bewegung.dreh,
    punkt: { x: x * breite, y: y * hoehe },
  };
}
