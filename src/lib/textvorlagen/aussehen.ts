import type { TextStil } from '../projekt/stile.ts';

/** Everything of a title's look but its text and its size. */
export type Titelaussehen = Omit<TextStil, 'content' | 'size'>;

/** What every template starts from: lines break by themselves and keep away from the frame's edge. */
export const textStilBasis: Titelaussehen = {
  align: 'center',
  box: false,
  boxOpacity: 0,
  autoUmbruch: true,
  maxBreite: 0.88,
  sicherRand: 0.06,
};

/** A bar behind each line; the paddings are shares of the font size. */
export const balken = (
  boxColor: string,
  boxOpacity: number,
  boxRadius: number,
  boxPadX: number,
  boxPadY: number,
): Titelaussehen => ({ box: true, boxColor, boxOpacity, boxRadius, boxPadX, boxPadY, boxPerLine: true });

export const kontur = (outlineWidth: number, outlineColor: string): Titelaussehen => ({
  outlineWidth,
  outlineColor,
});

export const leuchten = (glow: string, glowStaerke: number): Titelaussehen => ({ glow, glowStaerke });

/** Colours from the top of the letters to their foot. */
export const verlauf = (...farben: string[]): Titelaussehen => ({
  verlauf: farben,
  verlaufRichtung: 'senkrecht',
});
