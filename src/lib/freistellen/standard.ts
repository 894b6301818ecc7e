import type { Chromakey, Freistellung } from '../projekt/stile.ts';

/** The background removal that a clip starts from. */
export const FREISTELLEN_STANDARD: Freistellung = {
  an: false,
  weichheit: 0.2,
  beschnitt: 0.06,
  verfahren: 'person',
  toleranz: 0.09,
  pruefgrund: 'aus',
  nurMaske: false,
};

/** The chroma key that a clip starts from. */
export const CHROMA_STANDARD: Chromakey = {
  an: false,
  farbe: '#00b140',
  toleranz: 0.1,
  weichheit: 0.06,
  entspillen: 0.4,
  kante: 0,
  maske: false,
};
