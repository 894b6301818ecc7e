/** A share as a percentage, as sliders from 0 to 1 show it: 33 %. */
export const prozentText = (anteil: number): string => `${Math.round(anteil * 100)} %`;

/** A text that begins with a capital. */
export const grossBegonnen = (text: string): string =>
  text.replace(/^\p{Ll}/u, (buchstabe) => buchstabe.toUpperCase());

/** A linear gain as a level: 0,0 dB for 1, −∞ for silence. */
export function pegelText(verstaerkung: number): string {
  if (verstaerkung <= 0) return '−∞';
  // Adding 0 takes the sign from a level that rounds to nothing.
  const dezibel = Math.round(200 * Math.log10(verstaerkung)) / 10 + 0;
  return `${dezibel.toFixed(1).replace('.', ',').replace('-', '−')} dB`;
}

/** A colour in the one form that colour fields take, "#" and six digits; black for what can't be read. */
export function hexFarbe(farbe: string): string {
  if (/^#[\da-f]{6}$/i.test(farbe)) return farbe;
  if (/^#[\da-f]{3}$/i.test(farbe)) return farbe.replace(/[\da-f]/gi, '$&$&');
  const anteile = /^\s*rgba?\s*\(/i.test(farbe) ? (farbe.match(/[\d.]+/g) ?? []).slice(0, 3).map(Number) : [];
  if (anteile.length < 3) return '#000000';
  const ziffern = (anteil: number) => Math.round(Math.min(255, anteil)).toString(16).padStart(2, '0');
  return `#${anteile.map(ziffern).join('')}`;
}
