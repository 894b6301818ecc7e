import { titelLage } from '../../lib/bild/titel.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { textAnimiert } from '../../lib/text/animatoren.ts';
import { alsEbene } from '../ebene.ts';
import { massstab, type Stift } from '../stift.ts';
import { drawText, drawTextAnimiert } from './zeichnen.ts';

/**
 * Slope in pixels for each pixel. The browser sets level text on whole pixels, so a title that climbs slowly would
 * jump; as little as this, which nobody sees, makes it glide.
 */
const HAUCH = 0.0005;

/**
 * Draws the title of a text clip as it looks at clip time `u`, in a frame of `breite` × `hoehe`: laid out there
 * once, then turned, scaled and moved as a whole.
 */
export function titelZeichnen(stift: Stift, clip: Clip, u: number, breite: number, hoehe: number): void {
  const { text } = clip;
  if (!text) return;
  const { dx, dy, skala, drehung, punkt } = titelLage(clip, u, breite, hoehe);
  const zeichnen = (ziel: Stift) => {
    ziel.save();
    ziel.translate(punkt.x + dx, punkt.y + dy);
    ziel.rotate((drehung * Math.PI) / 180);
    ziel.scale(skala, skala);
    if (dy || skala !== 1) ziel.transform(1, HAUCH / massstab(ziel), 0, 1, 0, 0);
    ziel.translate(-punkt.x, -punkt.y);
    if (textAnimiert(text)) drawTextAnimiert(ziel, text, breite, hoehe, u);
    else drawText(ziel, text, breite, hoehe);
    ziel.restore();
  };
  if (stift.globalAlpha < 1) alsEbene(stift, zeichnen);
  else zeichnen(stift);
}
