/*
 * Builds colour steps that weigh a colour against overlapping zones, one by brightness and one by
 * hue. Each builder returns null when its settings are empty, so that the step can drop out;
 * otherwise it returns a function that changes the colour in place. The brightness step averages
 * the zones' values by weight, while the hue step adds or multiplies them without dividing.
 */
import { begrenzt } from '../begrenzt.ts';
import { hdrLeer, sliceLeer } from './aktiv.ts';
import { anteil, ausHsv, luma, nachHsv, tonabstand } from './farbe.ts';
import type { VolleGradeWerte } from './gradewerte.ts';
import type { Farbschritt } from './primaer.ts';
import { HDR_ZONEN, SLICE_VEKTOREN } from './tabellen.ts';

/** Weights and sums too small to divide by. */
const KEIN_GEWICHT = 0.0001;
const KEINE_SUMME = 0.000001;

/** Exposure and colour of six overlapping zones of brightness. */
export function helligkeitszonen({ hdr }: VolleGradeWerte, hoechstens: number): Farbschritt | null {
  if (!hdr || hdrLeer(hdr)) return null;
  const weite = begrenzt(hdr.breite, 0.3, 3);
  const zonen = HDR_ZONEN.map(({ mitte, breite }, i) => ({
    mitte,
    breite: breite * weite,
    ...hdr.zonen[i]!,
  }));
  return (farbe) => {
    // Colours brighter than white weigh like white itself.
    const y = Math.min(1, luma(farbe));
    let gewicht = 0;
    let [blenden, r, g, b] = [0, 0, 0, 0];
    for (const zone of zonen) {
      const q = Math.exp(-0.5 * ((y - zone.mitte) / zone.breite) ** 2);
      // Leaves out zones more than about 4.3 widths away.
      if (q < KEIN_GEWICHT) continue;
      gewicht += q;
      blenden += q * zone.m;
      r += q * zone.r;
      g += q * zone.g;
      b += q * zone.b;
    }
    if (gewicht <= KEINE_SUMME) return;
    // The weighted mean counts in stops: 1 doubles the light, -1 halves it.
    const faktor = 2 ** (blenden / gewicht);
    farbe[0] = begrenzt(farbe[0] * faktor + (0.25 * r) / gewicht, 0, hoechstens);
    farbe[1] = begrenzt(farbe[1] * faktor + (0.25 * g) / gewicht, 0, hoechstens);
    farbe[2] = begrenzt(farbe[2] * faktor + (0.25 * b) / gewicht, 0, hoechstens);
  };
}

/** Hue, saturation, lightness and density of six hues; greys stay as they are. */
export function farbtonzonen({ slice }: VolleGradeWerte): Farbschritt | null {
  if (!slice || sliceLeer(slice)) return null;
  return (farbe) => {
    nachHsv(farbe);
    const [ton, saettigung, wert] = farbe;
    if (saettigung > 0.01) {
      let gewicht = 0;
      let [drehung, satt, heller, dichter] = [0, 1, 0, 0];
      for (let i = 0; i < SLICE_VEKTOREN.length; i++) {
        const abstand = tonabstand(ton, SLICE_VEKTOREN[i]!.farbton);
        if (abstand >= 1 / 6) continue;
        // Falls smoothly from 1 at the hue itself through 0.5 at 1/12 to 0 at 1/6.
        const q = 0.5 + 0.5 * Math.cos(6 * Math.PI * abstand);
        if (q < KEIN_GEWICHT) continue;
        const { h, s, l, d } = slice[i]!;
        gewicht += q;
        drehung += q * h;
        satt *= 1 + q * s;
        heller += q * l;
        dichter += q * d;
      }
      if (gewicht > KEINE_SUMME) {
        // Faint colours get less of the change: half at saturation 0.2, all of it from 0.4 on.
        const bunt = Math.min(1, 2.5 * saettigung);
        const v = anteil(wert + 0.22 * heller * bunt);
        farbe[0] = ton + 0.085 * drehung * bunt;
        farbe[1] = anteil(saettigung * (1 + (satt - 1) * bunt));
        farbe[2] = anteil(v * (1 - 0.3 * dichter * bunt * (1 - v)));
      }
    }
    // Greys need this too, since the colour was turned into HSV in place.
    ausHsv(farbe);
  };
}
