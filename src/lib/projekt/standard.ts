import type { Projektfarbe } from './farbtypen.ts';
import type { TextStil } from './stile.ts';

/** Look of a new title. */
export const STANDARD_TEXTSTIL: Readonly<TextStil> = {
  content: 'Dein Text',
  size: 62,
  color: '#ffffff',
  align: 'center',
  x: 0.5,
  y: 0.82,
  weight: 700,
  box: true,
  boxColor: '#000000',
  boxOpacity: 0.72,
  boxRadius: 10,
  boxPadX: 0.28,
  boxPadY: 0.16,
  boxPerLine: true,
};

/** Look of a new subtitle. */
export const STANDARD_UNTERTITELSTIL: Readonly<TextStil> = {
  content: 'Untertitel',
  size: 48,
  color: '#ffffff',
  align: 'center',
  x: 0.5,
  y: 0.86,
  weight: 600,
  box: true,
  boxColor: '#000000',
  boxOpacity: 0.62,
  boxRadius: 8,
  boxPadX: 0.3,
  boxPadY: 0.18,
  boxPerLine: true,
};

/** Colour settings of a new project: plain Rec. 709 from end to end. */
export const PROJEKT_FARBE_STANDARD: Readonly<Projektfarbe> = {
  arbeit: 'bt709',
  darstellung: 'bt709',
  ausgabe: 'bt709',
  ausgabeBereich: 'tv',
};
