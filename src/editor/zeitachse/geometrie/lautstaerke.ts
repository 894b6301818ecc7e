import { prozentText } from '../../../lib/anzeige/werte.ts';
import { begrenzt } from '../../../lib/begrenzt.ts';

/** The volume line runs this far inside its band at both ends. */
const RAND = 3;

/** Height of the volume line below the top of its band: 200 % at the top, silence at the bottom. */
export function linieBei(lautstaerke: number | undefined, band: number): number {
  const v = begrenzt(lautstaerke ?? 1, 0, 2);
  return Math.round((1 - v / 2) * (band - 2 * RAND)) + RAND;
}

/** The volume that a height below the top of the band stands for. */
export function lautstaerkeBei(y: number, band: number): number {
  const v = (1 - begrenzt(y / Math.max(1, band), 0, 1)) * 2;
  return Math.round(v * 100) / 100;
}

/** The status line while the volume changes: "Lautstärke 50 % (-6.0 dB)". */
export function lautstaerkeText(lautstaerke: number): string {
  const pegel = lautstaerke > 0 ? (20 * Math.log10(lautstaerke)).toFixed(1) : '−∞';
  return `Lautstärke ${prozentText(lautstaerke)} (${pegel} dB)`;
}
