import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { textStilNormal } from '../text/stil.ts';
import { bewegungBei } from './lage.ts';

/** Font size in project pixels below which a title can't be scaled, and height in shares of the frame of a sticker. */
const KLEINSTE_SCHRIFT = 6;
const KLEINSTER_STICKER = 0.005;

/** How a finished title or sticker is laid over its frame: turned and scaled about its own point, then moved. */
export interface Titellage {
  /** Pixels of the frame. */
  dx: number;
  dy: number;
  skala: number;
  /** Degrees, clockwise. */
  drehung: number;
  /** Its own point before it is moved. */
  punkt: { x: number; y: number };
}

/** The point about which a title or sticker turns and grows, in shares of the frame, and how small it may get. */
export function eigenerPunkt({ text, sticker }: Clip): { x: number; y: number; kleinste: number } {
  if (sticker) return { x: sticker.x, y: sticker.y, kleinste: KLEINSTER_STICKER / sticker.groesse };
  const { x, y, size } = textStilNormal(text ?? {});
  return { x, y, kleinste: KLEINSTE_SCHRIFT / size };
}

/** Place, size and turn of a title or sticker at clip time `u`, in a frame of `breite` × `hoehe`. */
export function titelLage(clip: Clip, u: Sekunden<'clip'>, breite: number, hoehe: number): Titellage {
  const { x, y, kleinste } = eigenerPunkt(clip);
  const bewegung = bewegungBei(clip, u);
  return {
    dx: bewegung.x * breite,
    dy: bewegung.y * hoehe,
    skala: Math.max(kleinste, bewegung.skala),
    drehung: bewegung.drehung,
    punkt: { x: x * breite, y: y * hoehe },
  };
}
