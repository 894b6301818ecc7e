import { type Titelbewegung, titelLage } from '../../lib/bild/titel.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { textAnimiert } from '../../lib/text/animatoren.ts';
import type { Stift } from '../stift.ts';
import { drawText, drawTextAnimiert } from './zeichnen.ts';

/**
 * Draws the title of a text clip as it looks at clip time `u`, in a frame of `breite` × `hoehe`: laid out there
 * once, then turned, scaled and moved as a whole.
 */
export function titelZeichnen(
  stift: Stift,
  clip: Clip,
  u: number,
  breite: number,
  hoehe: number,
  bewegung?: Titelbewegung,
): void {
  if (!clip.text) return;
  const { dx, dy, skala, drehung, punkt } = titelLage(clip, u, breite, hoehe, bewegung);
  stift.save();
  stift.translate(punkt.x + dx, punkt.y + dy);
  stift.rotate((drehung * Math.PI) / 180);
  stift.scale(skala, skala);
  stift.translate(-punkt.x, -punkt.y);
  if (textAnimiert(clip.text)) drawTextAnimiert(stift, clip.text, breite, hoehe, u);
  else drawText(stift, clip.text, breite, hoehe);
  stift.restore();
}
