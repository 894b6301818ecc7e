import { anteil, type Farbe, luma } from './farbe.ts';
import type { Filmlook } from './filmlooks.ts';
import { mittelton } from './primaer.ts';

/** Gives a colour a film look, in place. */
export function lookAnwenden(look: Filmlook, farbe: Farbe): void {
  const { lift, gain, gamma, kontrast = 0, fade = 0, schatten, lichter, sat = 1 } = look;
  for (let k = 0; k < 3; k++) {
    const schwarz = lift?.[k] ?? 0;
    let x = schwarz + farbe[k]! * ((gain?.[k] ?? 1) - schwarz);
    if (gamma) x = anteil(x) ** mittelton(gamma[k]!);
    x += kontrast * (x * x * (3 - 2 * x) - x);
    farbe[k] = anteil(fade + x * (1 - fade));
  }
  if (schatten || lichter) {
    const y = luma(farbe);
    for (let k = 0; k < 3; k++)
      farbe[k] = anteil(farbe[k]! + (schatten?.[k] ?? 0) * (1 - y) ** 2 + (lichter?.[k] ?? 0) * y ** 2);
  }
  if (sat !== 1) saettigen(farbe, sat);
}

/** Moves a colour away from the grey of its brightness by a factor, in place. */
export function saettigen(farbe: Farbe, faktor: number): void {
  const y = luma(farbe);
  for (let k = 0; k < 3; k++) farbe[k] = anteil(y + (farbe[k]! - y) * faktor);
}
