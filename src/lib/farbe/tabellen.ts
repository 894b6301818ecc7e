import {
  type Farbrad,
  type Farbscheibe,
  gradeVoll,
  type HdrWerte,
  hdrVoll,
  sliceVoll,
} from './gradewerte.ts';

/** The correction step that a clip starts from. */
export const GRADE_NEUTRAL = (({ lift, gamma, gain, offset, kurven, look, lookStaerke, sat }) => ({
  lift,
  gamma,
  gain,
  offset,
  kurven,
  look,
  lookStaerke,
  sat,
}))(gradeVoll());

/** The six zones of brightness that have a colour wheel of their own: where each has its middle, and how wide it is. */
export const HDR_ZONEN = [
  { id: 'schwarz', name: 'Schwarz', mitte: 0, breite: 0.1 },
  { id: 'dunkel', name: 'Dunkel', mitte: 0.14, breite: 0.13 },
  { id: 'schatten', name: 'Schatten', mitte: 0.32, breite: 0.16 },
  { id: 'licht', name: 'Licht', mitte: 0.52, breite: 0.16 },
  { id: 'lichter', name: 'Lichter', mitte: 0.74, breite: 0.15 },
  { id: 'spitzen', name: 'Spitzlichter', mitte: 0.94, breite: 0.12 },
] as const;

/** The zones' wheels at rest. */
export const HDR_NEUTRAL: Readonly<HdrWerte> = hdrVoll(null);

/** The six hues that can be changed on their own, in turns, and the colour of their column. */
export const SLICE_VEKTOREN = [
  { id: 'rot', name: 'Rot', farbton: 0, farbe: '#d1544f' },
  { id: 'gelb', name: 'Gelb', farbton: 1 / 6, farbe: '#cbb04a' },
  { id: 'gruen', name: 'Grün', farbton: 2 / 6, farbe: '#5aa85f' },
  { id: 'cyan', name: 'Cyan', farbton: 3 / 6, farbe: '#4aa9b5' },
  { id: 'blau', name: 'Blau', farbton: 4 / 6, farbe: '#5a72c0' },
  { id: 'magenta', name: 'Magenta', farbton: 5 / 6, farbe: '#a75bb0' },
] as const;

/** The hues unchanged. */
export const SLICE_NEUTRAL: readonly Farbscheibe[] = sliceVoll(null);

/** The curves over hue, brightness and saturation; `periodisch`: the last hue is the neighbour of the first. */
export const HSL_ARTEN = [
  { id: 'hueHue', name: 'Farbton / Farbton', periodisch: true },
  { id: 'hueSat', name: 'Farbton / Sättigung', periodisch: true },
  { id: 'hueLum', name: 'Farbton / Luma', periodisch: true },
  { id: 'lumSat', name: 'Luma / Sättigung', periodisch: false },
  { id: 'satSat', name: 'Sättigung / Sättigung', periodisch: false },
] as const;

/** How a parallel step meets the result of the one before it. */
export const MISCH_ARTEN = [
  { id: 'misch', name: 'Überblenden', hilfe: 'Zwischen beiden Ergebnissen überblenden.' },
  { id: 'addieren', name: 'Addieren', hilfe: 'Beide Ergebnisse zusammenzählen — wird heller.' },
  { id: 'multiplizieren', name: 'Multiplizieren', hilfe: 'Beide Ergebnisse multiplizieren — wird dunkler.' },
  { id: 'aufhellen', name: 'Aufhellen', hilfe: 'Je Kanal den helleren der beiden nehmen.' },
  { id: 'abdunkeln', name: 'Abdunkeln', hilfe: 'Je Kanal den dunkleren der beiden nehmen.' },
] as const;

/** Amount that a wheel gives a channel when its puck is at the rim. */
export const RAD_REICHWEITE: Readonly<Record<'lift' | 'gamma' | 'gain' | 'offset', number>> = {
  lift: 0.18,
  gamma: 0.45,
  gain: 0.45,
  offset: 0.12,
};

/** Where each channel lies on a colour wheel, in degrees against the clock from the right. */
export const RAD_RICHTUNG: Readonly<Record<keyof Omit<Farbrad, 'm'>, number>> = { r: 100, g: 220, b: 340 };
