import { begrenzt } from '../begrenzt.ts';

/**
 * Factors for red, green and blue under light of a colour temperature (about 1000 to 40000 K), laid on by a
 * share: the well-known fit of the black body's colours that FFmpeg's `colortemperature` uses too.
 */
export function lichtfaktoren(kelvin: number, anteil: number): [r: number, g: number, b: number] {
  const t = kelvin / 100;
  const warm = t <= 66;
  const rot = warm ? 1 : 1.292936186 * (t - 60) ** -0.1332047592;
  const gruen = warm ? 0.3900815788 * Math.log(t) - 0.6318414438 : 1.1298908609 * (t - 60) ** -0.0755148492;
  const blau = warm ? (t <= 19 ? 0 : 0.5432067891 * Math.log(t - 10) - 1.1962540891) : 1;
  const faktor = (licht: number) => 1 + (begrenzt(licht, 0, 1) - 1) * anteil;
  return [faktor(rot), faktor(gruen), faktor(blau)];
}
