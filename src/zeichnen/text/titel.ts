import { type Titelbewegung, titelLage } from '../../lib/bild/titel.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { textAnimiert } from '../../lib/text/animatoren.ts';
import { alsEbene } from '../ebene.ts';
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
  const { text } = clip;
  if (!text) return;
  const { dx, dy, skala, drehung, punkt } = titelLage(clip, u, breite, hoehe, bewegung);
  const zeichnen = (ziel: Stift) => {
    ziel.save();
    ziel.translate(punkt.x + dx, punkt.y + dy);
    ziel.rotate((drehung * Math.PI) / 180);
    ziel.scale(skala, skala);
    ziel.translate(-punkt.x, -punkt.y);
    if (textAnimiert(text)) drawTextAnimiert(ziel, text, breite, hoehe, u);
    else drawText(ziel, text, breite, hoehe);
    ziel.restore();
  };
  if (stift.globalAlpha < 1) alsEbene(stift, zeichnen);
  else zeichnen(stift);
}
