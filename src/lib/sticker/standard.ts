import type { StickerStil } from '../projekt/stile.ts';

/** The sticker that every new one starts from. */
export const STICKER_STANDARD: StickerStil = {
  art: 'emoji',
  zeichen: '🔥',
  farbe: '#ffd23f',
  groesse: 0.18,
  x: 0.5,
  y: 0.5,
  drehung: 0,
  deckkraft: 1,
  umriss: false,
  strichstaerke: 0.012,
};
