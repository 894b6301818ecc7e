import { anteil, type Farbe, jeKanal } from './farbe.ts';
import type { Farbrad } from './gradewerte.ts';
import { RAD_RICHTUNG } from './tabellen.ts';

/** Colour wheels: a puck inside the unit circle (y up) and the channel amounts that it stands for. */

type Kanaele = Omit<Farbrad, 'm'>;

const RICHTUNG = Object.values(RAD_RICHTUNG).map((grad) => {
  const winkel = (grad * Math.PI) / 180;
  return [Math.cos(winkel), Math.sin(winkel)] as const;
});

/** What a puck gives the channels; they add up to 0, so that it never changes the brightness. */
export function puckZuKanaelen(x: number, y: number, menge: number): Kanaele {
  const [r, g, b] = RICHTUNG.map(([cos, sin]) => menge * (x * cos + y * sin));
  return { r: r!, g: g!, b: b! };
}

/** The puck for channel amounts; `reichweite` is the amount at the rim. */
export function kanaeleZuPuck(r: number, g: number, b: number, reichweite: number): { x: number; y: number } {
  const mittel = (r + g + b) / 3;
  const faktor = 2 / 3 / Math.max(0.000001, reichweite);
  const summe = (achse: 0 | 1) =>
    [r, g, b].reduce((bisher, wert, i) => bisher + (wert - mittel) * RICHTUNG[i]![achse], 0);
  return { x: faktor * summe(0), y: faktor * summe(1) };
}

/** The colour that a wheel shows at a place. */
export function radFarbe(x: number, y: number): Farbe {
  const { r, g, b } = puckZuKanaelen(x, y, 1);
  return jeKanal([r, g, b], (wert) => anteil(0.55 + 0.75 * wert));
}
