import { begrenzt } from '../begrenzt.ts';

/** Red, green and blue from 0 to 1. */
export type Farbe = [r: number, g: number, b: number];

/** A colour with each channel changed by a function, which also gets the channel's place. */
export const jeKanal = (
  [r, g, b]: Readonly<Farbe>,
  aendern: (wert: number, kanal: number) => number,
): Farbe => [aendern(r, 0), aendern(g, 1), aendern(b, 2)];

/** A colour that is written as "#" and six digits; a channel that can't be read counts as none. */
export const farbeAusHex = (hex: string): Farbe =>
  jeKanal([1, 3, 5], (stelle) => (Number.parseInt(hex.slice(stelle, stelle + 2), 16) || 0) / 255);

/** The six digits of a colour. */
export const hexZiffern = (farbe: Readonly<Farbe>): string =>
  farbe
    .map((wert) =>
      Math.round(255 * wert)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');

/** Brightness of a colour by the weights of Rec. 709. */
export const luma = (farbe: Readonly<Farbe>): number =>
  0.2126 * farbe[0] + 0.7152 * farbe[1] + 0.0722 * farbe[2];

/** A value held between 0 and 1. */
export const anteil = (wert: number): number => begrenzt(wert, 0, 1);

/** The remainder of a hue: any number of turns as one from 0 to 1. */
export const gewickelt = (farbton: number): number => farbton - Math.floor(farbton);

/** How far two hues lie apart, in turns; at most a half. */
export function tonabstand(a: number, b: number): number {
  const abstand = Math.abs(a - b);
  return abstand > 0.5 ? 1 - abstand : abstand;
}

/** A soft step from 0 at `a` to 1 at `b`; a hard one where they meet. */
export function stufe(a: number, b: number, x: number): number {
  if (b <= a) return x >= b ? 1 : 0;
  const u = anteil((x - a) / (b - a));
  return u * u * (3 - 2 * u);
}

/** Turns a colour into hue (in turns), saturation and value, in place. */
export function nachHsv(farbe: Farbe): void {
  const [r, g, b] = farbe;
  const hoechster = Math.max(r, g, b);
  const spanne = hoechster - Math.min(r, g, b);
  let ton = 0;
  if (spanne > 1e-6) {
    if (hoechster === r) ton = (g - b) / spanne;
    else if (hoechster === g) ton = (b - r) / spanne + 2;
    else ton = (r - g) / spanne + 4;
    ton /= 6;
    if (ton < 0) ton += 1;
  }
  farbe[0] = ton;
  farbe[1] = hoechster > 1e-6 ? spanne / hoechster : 0;
  farbe[2] = hoechster;
}

/** Turns hue, saturation and value back into a colour, in place. */
export function ausHsv(hsv: Farbe): void {
  const [ton, s, v] = hsv;
  const sechstel = gewickelt(ton) * 6;
  const f = sechstel - Math.floor(sechstel);
  const p = v * (1 - s);
  const q = v * (1 - f * s);
  const t = v * (1 - (1 - f) * s);
  const setzen = (r: number, g: number, b: number) => {
    hsv[0] = r;
    hsv[1] = g;
    hsv[2] = b;
  };
  if (sechstel < 1) setzen(v, t, p);
  else if (sechstel < 2) setzen(q, v, p);
  else if (sechstel < 3) setzen(p, v, t);
  else if (sechstel < 4) setzen(p, q, v);
  else if (sechstel < 5) setzen(t, p, v);
  else setzen(v, p, q);
}
