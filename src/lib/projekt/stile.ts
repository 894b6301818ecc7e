import type { Keyframe, Wortzeit } from './typen.ts';

/** Text and look of a title. Everything but the content may be missing and then has its default. */
export interface TextStil {
  content: string;
  size?: number;
  color?: string;
  align?: 'left' | 'center' | 'right';
  x?: number;
  y?: number;
  weight?: number;
  box?: boolean;
  boxColor?: string;
  boxOpacity?: number;
  boxRadius?: number;
  boxPadX?: number;
  boxPadY?: number;
  boxPerLine?: boolean;
  font?: string;
  animator?: string;
  animatorStaffel?: number;
  animatorDauer?: number;
  worte?: Wortzeit[];
  [weiteres: string]: unknown;
}

/** Drawing values of a sticker: an emoji or a vector shape. */
export interface StickerStil {
  art: 'emoji' | 'form';
  zeichen: string;
  farbe: string;
  groesse: number;
  x: number;
  y: number;
  drehung: number;
  deckkraft: number;
  umriss: boolean;
  strichstaerke: number;
  laenge?: number;
  strich?: 'voll' | 'gestrichelt' | 'gepunktet';
  endeA?: string;
  endeB?: string;
  bogen?: number;
}

/** In, out and combined animation of a clip; "keine" where there is none. */
export interface ClipAnimation {
  ein: string;
  aus: string;
  kombo: string;
  dauerEin: number;
  dauerAus: number;
}

/** One entry of a clip's GPU effect chain. */
export interface VfxGlied {
  id: string;
  art: string;
  an: boolean;
  werte: Record<string, number | string | boolean>;
  kf?: Record<string, Keyframe[] | undefined>;
}

/** A corner of a mask; the handles are offsets from it. */
export interface Maskenpunkt {
  x: number;
  y: number;
  rein?: [dx: number, dy: number];
  raus?: [dx: number, dy: number];
}

/** One mask of a clip; with more than one shape it moves in clip time. */
export interface ClipMaske {
  id: string;
  name?: string;
  an: boolean;
  modus: 'addieren' | 'abziehen' | 'schneiden';
  weich: number;
  erweitern: number;
  deckkraft: number;
  invert: boolean;
  formen: { t: number; punkte: Maskenpunkt[] }[];
}

/** Removal of the background by a model or by one colour. */
export interface Freistellung {
  an: boolean;
  /** Softness of the edge. */
  weichheit: number;
  /** How far the edge is pulled inwards. */
  beschnitt: number;
  verfahren: 'person' | 'objekt' | 'einfarbig';
  toleranz: number;
  /** Ground against which the user checks the result. */
  pruefgrund: 'aus' | 'schachbrett' | 'hell' | 'dunkel';
  nurMaske: boolean;
}

/** Removal of a screen's colour. */
export interface Chromakey {
  an: boolean;
  farbe: string;
  toleranz: number;
  weichheit: number;
  /** Share of the screen's colour that is taken out of the rest. */
  entspillen: number;
  kante: number;
  /** Shows the matte in place of the picture. */
  maske: boolean;
}
