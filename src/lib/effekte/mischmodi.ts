/** The composite operations of a canvas that are blend modes. */
type Leinwandmodus =
  | 'source-over'
  | 'multiply'
  | 'screen'
  | 'overlay'
  | 'soft-light'
  | 'hard-light'
  | 'color-dodge'
  | 'color-burn'
  | 'lighter'
  | 'difference'
  | 'lighten'
  | 'darken';

/** A way in which a clip's colours meet those below it. */
export interface Mischmodus {
  id: string;
  name: string;
  /** Composite operation of the page's canvas. */
  leinwand: Leinwandmodus;
  /** Mode of FFmpeg's `blend` filter. */
  ffmpeg: string;
  /** The clip's opacity dims its colours before they meet those below, not after. */
  vorher?: boolean;
  /** In place of the mode, which has another picture: a channel from 0 to 255 out of x below and y of the clip. */
  ausdruck?: string;
}

/** Soft light as browsers define it: `blend` brightens and darkens more evenly. */
const WEICHES_LICHT =
  'if(lt(y,127.5),x-(1-y/127.5)*x*(1-x/255),x+(y/127.5-1)*(if(lte(x,63.75),((16*x/255-12)*x/255+4)*x,sqrt(x*255))-x))';

/** Dodge and burn as browsers define them: `blend` decides otherwise where one side is black or white. */
const ABWEDELN = 'if(eq(x,0),0,if(eq(y,255),255,min(255,255*x/(255-y))))';
const NACHBELICHTEN = 'if(eq(x,255),255,if(eq(y,0),0,255-min(255,255*(255-x)/y)))';

/** Every blend mode in display order. */
export const MISCHMODI = [
  { id: 'normal', name: 'Normal', leinwand: 'source-over', ffmpeg: 'normal' },
  { id: 'multiplizieren', name: 'Multiplizieren', leinwand: 'multiply', ffmpeg: 'multiply' },
  { id: 'negativMultiplizieren', name: 'Negativ multiplizieren', leinwand: 'screen', ffmpeg: 'screen' },
  { id: 'ueberlagern', name: 'Überlagern', leinwand: 'overlay', ffmpeg: 'overlay' },
  {
    id: 'weichesLicht',
    name: 'Weiches Licht',
    leinwand: 'soft-light',
    ffmpeg: 'softlight',
    ausdruck: WEICHES_LICHT,
  },
  { id: 'hartesLicht', name: 'Hartes Licht', leinwand: 'hard-light', ffmpeg: 'hardlight' },
  { id: 'abwedeln', name: 'Abwedeln', leinwand: 'color-dodge', ffmpeg: 'dodge', ausdruck: ABWEDELN },
  {
    id: 'nachbelichten',
    name: 'Nachbelichten',
    leinwand: 'color-burn',
    ffmpeg: 'burn',
    ausdruck: NACHBELICHTEN,
  },
  { id: 'addieren', name: 'Addieren', leinwand: 'lighter', ffmpeg: 'addition', vorher: true },
  { id: 'differenz', name: 'Differenz', leinwand: 'difference', ffmpeg: 'difference' },
  { id: 'aufhellen', name: 'Aufhellen', leinwand: 'lighten', ffmpeg: 'lighten' },
  { id: 'abdunkeln', name: 'Abdunkeln', leinwand: 'darken', ffmpeg: 'darken' },
] as const satisfies readonly Mischmodus[];

/** The blend mode with an id; "Normal" without one and for one that no table row has. */
export function mischModus(id: string | undefined): Mischmodus {
  return MISCHMODI.find((modus) => modus.id === id) ?? MISCHMODI[0];
}

/** FFmpeg's filter for a blend mode of two pictures in `gbrp`: what lies below first, the clip second. */
export const mischFilter = ({ ffmpeg, ausdruck }: Mischmodus): string =>
  ausdruck
    ? `lut2=${[0, 1, 2].map((ebene) => `c${ebene}='${ausdruck}'`).join(':')}`
    : `blend=all_mode=${ffmpeg}`;
