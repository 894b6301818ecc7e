import { begrenzt } from '../begrenzt.ts';
import { type Farbe, jeKanal } from './farbe.ts';
import type { Farbrad } from './gradewerte.ts';

/** Mean and standard deviation of each channel of a picture, from 0 to 1. */
export interface Kanalstatistik {
  mittel: Farbe;
  streuung: Farbe;
}

/** Measures a picture (RGBA). Pixels that are more transparent than not don't count. */
export function statistik(pixel: Uint8ClampedArray): Kanalstatistik {
  const summe: Farbe = [0, 0, 0];
  const quadrate: Farbe = [0, 0, 0];
  let anzahl = 0;
  for (let i = 0; i < pixel.length; i += 4) {
    if (pixel[i + 3]! < 128) continue;
    anzahl++;
    for (let k = 0; k < 3; k++) {
      const wert = pixel[i + k]! / 255;
      summe[k]! += wert;
      quadrate[k]! += wert * wert;
    }
  }
  const mittel = jeKanal(summe, (wert) => wert / Math.max(1, anzahl));
  const streuung = jeKanal(quadrate, (wert, k) =>
    Math.sqrt(Math.max(0.000001, wert / Math.max(1, anzahl) - mittel[k]! ** 2)),
  );
  return { mittel, streuung };
}

/** Three channel amounts as a wheel: their mean goes to the master. */
function alsRad(werte: Farbe): Farbrad {
  const m = (werte[0] + werte[1] + werte[2]) / 3;
  return { r: werte[0] - m, g: werte[1] - m, b: werte[2] - m, m };
}

/** Lift and gain that give one picture the brightness, contrast and tint of another. */
export function farbAbgleich(
  quelle: Kanalstatistik,
  ziel: Kanalstatistik,
  staerke = 1,
): Record<'lift' | 'gain', Farbrad> {
  const lift: Farbe = [0, 0, 0];
  const gain: Farbe = [0, 0, 0];
  for (let k = 0; k < 3; k++) {
    const hub = begrenzt(ziel.streuung[k]! / Math.max(0.02, quelle.streuung[k]!), 0.5, 2);
    const versatz = begrenzt(ziel.mittel[k]! - quelle.mittel[k]! * hub, -0.35, 0.35);
    lift[k] = versatz * staerke;
    gain[k] = (hub + versatz - 1) * staerke;
  }
  return { lift: alsRad(lift), gain: alsRad(gain) };
}
