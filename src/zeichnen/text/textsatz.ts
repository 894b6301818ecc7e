import type { TextStil } from '../../lib/projekt/stile.ts';
import { satzRechnen, type Textsatz } from '../../lib/text/satz.ts';
import { schriftangabe } from '../../lib/text/schriftliste.ts';
import { type TextstilVoll, textStilNormal } from '../../lib/text/stil.ts';
import type { Stift } from '../stift.ts';

/** Sets the font of a title at a size, with its letter spacing. */
export function textSchriftSetzen(stift: Stift, stil: TextstilVoll, groesse: number): void {
  stift.font = schriftangabe(stil, groesse);
  stift.letterSpacing = `${(stil.tracking * groesse) / stil.size}px`;
  stift.textBaseline = 'alphabetic';
  stift.textAlign = 'left';
  // Letters that snap to whole pixels would stand elsewhere in an export of another size.
  stift.textRendering = 'geometricPrecision';
}

/** Lays out a title in its frame. The surface's font is set to that of the title afterwards. */
export function textSatz(stift: Stift, stil: TextstilVoll, breite: number, hoehe: number): Textsatz {
  let gesetzt = 0;
  const messen = (text: string, groesse: number) => {
    if (groesse !== gesetzt) textSchriftSetzen(stift, stil, groesse);
    gesetzt = groesse;
    return stift.measureText(text).width;
  };
  return satzRechnen(messen, stil, breite, hoehe);
}

/** The rectangle that a title's text and bar take in its frame. */
export function messeText(
  stift: Stift,
  stil: Partial<TextStil>,
  breite: number,
  hoehe: number,
): { x: number; y: number; w: number; h: number } {
  const satz = textSatz(stift, textStilNormal(stil), breite, hoehe);
  return { x: satz.links, y: satz.oben, w: satz.gesamtB, h: satz.gesamtH };
}
