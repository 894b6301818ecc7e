import type { StickerStil } from '../projekt/stile.ts';

/** The groups of the sticker catalogue in display order. */
export const STICKER_GRUPPEN = ['Emojis', 'Hinweise', 'Formen', 'Linien & Pfeile'] as const;

/** A ready-made sticker; `werte` go over `STICKER_STANDARD`. */
export interface StickerVorlage {
  id: string;
  name: string;
  gruppe: (typeof STICKER_GRUPPEN)[number];
  werte: Partial<StickerStil>;
}

/** A catalogue entry for an emoji. */
export function emojiVorlage(
  zeichen: string,
  name: string,
  gruppe: StickerVorlage['gruppe'] = 'Emojis',
): StickerVorlage {
  return { id: `e_${zeichen}`, name, gruppe, werte: { art: 'emoji', zeichen, groesse: 0.18 } };
}

/** A catalogue entry for a vector shape. */
export function formVorlage(
  form: string,
  name: string,
  farbe: string,
  extra: Partial<StickerStil> = {},
): StickerVorlage {
  return {
    id: `f_${form}`,
    name,
    gruppe: 'Formen',
    werte: { art: 'form', zeichen: form, farbe, groesse: 0.22, ...extra },
  };
}

/** A catalogue entry for a line or an arrow. */
export function linienVorlage(name: string, key: string, extra: Partial<StickerStil> = {}): StickerVorlage {
  return {
    id: `l_${key}`,
    name,
    gruppe: 'Linien & Pfeile',
    werte: {
      art: 'form',
      zeichen: 'strecke',
      // Also to be seen on a white page.
      farbe: '#ff4d6d',
      groesse: 0.1,
      laenge: 0.42,
      strich: 'voll',
      endeA: 'offen',
      endeB: 'offen',
      strichstaerke: 0.009,
      umriss: true,
      ...extra,
    },
  };
}
