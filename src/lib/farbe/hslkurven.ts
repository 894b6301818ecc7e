/*
 * Builds one function that changes a colour in place, or null when no curve, hue turn or boost has
 * an effect. Curves are prepared once, outside that function. Per colour, saturation factors
 * multiply, the hue shifts, and lightness is added last in RGB.
 */
import { hslNeutral } from './aktiv.ts';
import { anteil, ausHsv, luma, nachHsv } from './farbe.ts';
import type { VolleGradeWerte } from './gradewerte.ts';
import { baueKreisKurve, baueKurve } from './kurve.ts';
import type { Farbschritt } from './primaer.ts';
import { HSL_ARTEN } from './tabellen.ts';

type Hslkurve = ((x: number) => number) | null;

/** Curves over hue, brightness and saturation, with the turn of all hues and the boost of pale colours. */
export function hslkurven({ hsl, primaer: { farbton, boost } }: VolleGradeWerte): Farbschritt | null {
  // The names rely on the order of `HSL_ARTEN`.
  const [hueHue, hueSat, hueLum, lumSat, satSat] = HSL_ARTEN.map(({ id, periodisch }): Hslkurve => {
    const punkte = hsl[id];
    if (!punkte || hslNeutral(punkte)) return null;
    return (periodisch ? baueKreisKurve : baueKurve)(punkte);
  }) as [Hslkurve, Hslkurve, Hslkurve, Hslkurve, Hslkurve];
  if (!hueHue && !hueSat && !hueLum && !lumSat && !satSat && !farbton && !boost) return null;

  return (farbe) => {
    // Brightness must be read before `nachHsv` overwrites the RGB values.
    const y = luma(farbe);
    nachHsv(farbe);
    const [ton, saettigung] = farbe;
    let faktor = 1;
    // A curve value of 0.5 is neutral: 2 × 0.5 = 1.
    if (hueSat) faktor *= 2 * hueSat(ton);
    if (lumSat) faktor *= 2 * lumSat(y);
    if (satSat) faktor *= 2 * satSat(saettigung);
    if (boost) faktor *= 1 + 0.9 * boost * (1 - saettigung);
    const satt = anteil(saettigung * faktor);
    farbe[0] = ton + (hueHue ? hueHue(ton) - 0.5 : 0) + farbton / 360;
    farbe[1] = satt;
    ausHsv(farbe);
    if (!hueLum) return;
    // Pale colours move less: curve 0.7 at saturation 0.5 adds 0.2 × 0.6 × 0.75 = 0.09.
    const heller = (hueLum(ton) - 0.5) * 0.6 * Math.min(1, 1.5 * satt);
    for (let k = 0; k < 3; k++) farbe[k] = anteil(farbe[k]! + heller);
  };
}
