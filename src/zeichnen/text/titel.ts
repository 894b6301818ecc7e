import type { Titellage } from '../../lib/bild/titel.ts';
import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { textAnimiert } from '../../lib/text/animatoren.ts';
import { massstab, type Stift } from '../stift.ts';
import { drawText, drawTextAnimiert } from './zeichnen.ts';

/**
 * Slope in pixels for each pixel. The browser sets level text on whole pixels, so a title that climbs slowly would
 * jump; as little as this, which nobody sees, makes it glide.
 */
const HAUCH = 0.0005;

/** Moves, turns and scales a context, so that a title or sticker drawn at its own place lands where its clip has it. */
export function titelLegen(stift: Stift, { punkt, dx, dy, skala, drehung }: Titellage): void {
  stift.translate(punkt.x + dx, punkt.y + dy);
  stift.rotate((drehung * Math.PI) / 180);
  stift.scale(skala, skala);
  if (dy || skala !== 1) stift.transform(1, HAUCH / massstab(stift), 0, 1, 0, 0);
  stift.translate(-punkt.x, -punkt.y);
}

/** Draws a title at its own place as it looks at clip time `u`, built up by its animator if it has one. */
export function titelInhalt(
  stift: Stift,
  text: TextStil,
  u: Sekunden<'clip'>,
  breite: number,
  hoehe: number,
): void {
  if (textAnimiert(text)) drawTextAnimiert(stift, text, breite, hoehe, u);
  else drawText(stift, text, breite, hoehe);
}
