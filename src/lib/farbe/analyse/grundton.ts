import { begrenzt } from '../../begrenzt.ts';
import type { Farbe } from '../farbe.ts';
import type { Farbrad } from '../gradewerte.ts';
import type { Bildmessung } from './bildmessung.ts';

/** How much of a measured cast may go: some of them are the light that was there. */
export interface Grundtonabsicht {
  art: 'nacht' | 'warm' | 'kuehl' | 'neutral';
  anteil: number;
  text: string;
}

/** Guesses whether the cast of a picture was meant. */
export function grundtonAbsicht({ helligkeit, stich: [r, , b] }: Bildmessung): Grundtonabsicht {
  const waerme = r - b;
  if (helligkeit < 0.22 && waerme < -0.012)
    return {
      art: 'nacht',
      anteil: 0.2,
      text: 'Dunkles Bild mit blauem Ton — das sieht nach Nacht aus. Der Blauton bleibt weitgehend stehen; ausgeglichen wird nur ein Fünftel.',
    };
  if (waerme > 0.03)
    return {
      art: 'warm',
      anteil: 0.3,
      text: 'Deutlich warmer Ton — das sieht nach Abendlicht oder warmem Kunstlicht aus. Davon wird nur ein knappes Drittel ausgeglichen.',
    };
  if (waerme < -0.03)
    return {
      art: 'kuehl',
      anteil: 0.45,
      text: 'Deutlich kühler Ton. Er kann gewollt sein, deshalb wird er nur knapp zur Hälfte ausgeglichen.',
    };
  return {
    art: 'neutral',
    anteil: 1,
    text: 'Kein auffälliger Grundton — der gemessene Stich wird ganz ausgeglichen.',
  };
}

/** The most that a channel's gain may change for a cast. */
const STICH_HOECHSTENS = 0.1;

/** The gains that take a cast out of a picture of that brightness once its black and white have moved by `lift` and `gain`. */
export function stichAusgleich(
  stich: Readonly<Farbe>,
  helligkeit: number,
  lift: number,
  gain: number,
): Omit<Farbrad, 'm'> {
  const [r, g, b] = stich.map((wert) => {
    const ausgleich = (-(1 + gain - lift) * wert) / Math.max(0.04, Math.max(0.08, helligkeit) + wert);
    // Without a cast this would be -0, which counts as another value than 0.
    return begrenzt(ausgleich, -STICH_HOECHSTENS, STICH_HOECHSTENS) + 0;
  });
  return { r: r!, g: g!, b: b! };
}
