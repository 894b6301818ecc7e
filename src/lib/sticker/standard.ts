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

/** The length of a line, which has the place of its size; undefined for all else, which may have been a line once. */
export const linienlaenge = ({ zeichen, laenge }: StickerStil): number | undefined =>
  zeichen === 'strecke' ? laenge : undefined;
