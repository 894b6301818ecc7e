/** A way in which a clip's colours meet those below it. */
export interface Mischmodus {
  id: string;
  name: string;
  /** Composite operation of the page's canvas. */
  leinwand: GlobalCompositeOperation;
  /** Mode of FFmpeg's `blend` filter. */
  ffmpeg: string;
}

/** Every blend mode in display order. */
export const MISCHMODI = [
  { id: 'normal', name: 'Normal', leinwand: 'source-over', ffmpeg: 'normal' },
  { id: 'multiplizieren', name: 'Multiplizieren', leinwand: 'multiply', ffmpeg: 'multiply' },
  { id: 'negativMultiplizieren', name: 'Negativ multiplizieren', leinwand: 'screen', ffmpeg: 'screen' },
  { id: 'ueberlagern', name: 'Überlagern', leinwand: 'overlay', ffmpeg: 'overlay' },
  { id: 'weichesLicht', name: 'Weiches Licht', leinwand: 'soft-light', ffmpeg: 'softlight' },
  { id: 'hartesLicht', name: 'Hartes Licht', leinwand: 'hard-light', ffmpeg: 'hardlight' },
  { id: 'abwedeln', name: 'Abwedeln', leinwand: 'color-dodge', ffmpeg: 'dodge' },
  { id: 'nachbelichten', name: 'Nachbelichten', leinwand: 'color-burn', ffmpeg: 'burn' },
  { id: 'addieren', name: 'Addieren', leinwand: 'lighter', ffmpeg: 'addition' },
  { id: 'differenz', name: 'Differenz', leinwand: 'difference', ffmpeg: 'difference' },
  { id: 'aufhellen', name: 'Aufhellen', leinwand: 'lighten', ffmpeg: 'lighten' },
  { id: 'abdunkeln', name: 'Abdunkeln', leinwand: 'darken', ffmpeg: 'darken' },
] as const satisfies readonly Mischmodus[];

/** The blend mode with an id; "Normal" without one and for one that no table row has. */
export function mischModus(id: string | undefined): Mischmodus {
  return MISCHMODI.find((modus) => modus.id === id) ?? MISCHMODI[0];
}
