import type { Sekunden } from '../sekunden.ts';
import type { Keyframe, Wortzeit } from './typen.ts';

/** Text and look of a title. Everything but the content may be missing and then has its default. */
export interface TextStil {
  content: string;
  /** Pixels of the project's frame, as every length here that isn't a share. */
  size?: number;
  color?: string;
  align?: 'left' | 'center' | 'right';
  /** The title's own point in shares of the frame: its edge or middle by `align`, and its middle line. */
  x?: number;
  y?: number;
  font?: string;
  weight?: number;
  italic?: boolean;
  uppercase?: boolean;
  tracking?: number;
  /** Share of the font size, as both paddings. */
  lineHeight?: number;

  outlineWidth?: number;
  outlineColor?: string;
  shadow?: boolean;
  glow?: string;
  /** Blur of the glow as a share of the font size. */
  glowStaerke?: number;
  /** Colours of a gradient over the whole text. */
  verlauf?: string[];
  verlaufRichtung?: 'senkrecht' | 'waagerecht';

  box?: boolean;
  boxColor?: string;
  boxOpacity?: number;
  boxRadius?: number;
  boxPadX?: number;
  boxPadY?: number;
  boxPerLine?: boolean;

  /** Breaks lines at blanks, keeps the safe margin and shrinks what doesn't fit. */
  autoUmbruch?: boolean;
  /** Shares of the frame. */
  maxBreite?: number;
  sicherRand?: number;

  animator?: string;
  animatorStaffel?: number;
  animatorDauer?: number;
  /** Seconds that it had built up for when somebody cut there. */
  animatorAb?: number;

  /** When each word is spoken, and how the current one stands out. */
  worte?: Wortzeit<'clip'>[];
  hervorArt?: 'farbe' | 'kasten' | 'wachsen';
  hervorFarbe?: string;
  hervorSkala?: number;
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
  /** Seconds of it that a cut has left before the clip and behind it: what was on its way there goes on. */
  vorher?: number;
  nachher?: number;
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
  formen: { t: Sekunden<'clip'>; punkte: Maskenpunkt[] }[];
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
