import type { Clip } from '../projekt/typen.ts';
import { textStilNormal } from '../text/stil.ts';
import { bewegungBei } from './lage.ts';

/** Font size in project pixels below which a title can't be scaled. */
const KLEINSTE_SCHRIFT = 6;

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
export function titelLage(clip: Clip, u: number, breite: number, hoehe: number): Titellage {
  const { x, y, size } = textStilNormal(clip.text ?? {});
  const bewegung = bewegungBei(clip, u);
  return {
    dx: bewegung.x * breite,
    dy: bewegung.y * hoehe,
    skala: Math.max(KLEINSTE_SCHRIFT / size, bewegung.skala),
    drehung: bewegung.drehung,
    punkt: { x: x * breite, y: y * hoehe },
  };
}
