import { hatAusgang } from '../keyframes/karte.ts';
import type { StickerStil } from '../projekt/stile.ts';
import type { Clip, Projekteinstellungen } from '../projekt/typen.ts';
import { linienlaenge } from './standard.ts';

/** A line that far inside the frame still counts as outside: its end is rounded, or soft. */
const SPIEL = 0.02;

/**
 * The fields to write so that a bar that comes in from beside the frame, and goes out there, still does so with another
 * place or length: its far ends stay as far outside as they were, or it would appear and vanish in the picture.
 */
export function mitEinfahrt(
  { sticker, kf }: Clip,
  felder: Partial<Clip>,
  { width, height }: Pick<Projekteinstellungen, 'width' | 'height'>,
): Partial<Clip> {
  const neu = felder.sticker;
  if (
    !sticker ||
    !linienlaenge(sticker) ||
    !neu ||
    !linienlaenge(neu) ||
    felder.kf ||
    !kf?.posX ||
    !hatAusgang({ kf })
  )
    return felder;
  // Its length counts in heights of the frame.
  const halb = ({ laenge = 0 }: StickerStil) => (laenge * height) / width / 2;
  const posX = kf.posX.map((punkt) => {
    const ort = sticker.x + punkt.v;
    const abstand = Math.max(-ort, ort - 1) - halb(sticker);
    if (abstand < -SPIEL) return punkt;
    const weit = halb(neu) + abstand;
    return { ...punkt, v: (ort < 0.5 ? -weit : 1 + weit) - neu.x };
  });
  return { ...felder, kf: { ...kf, posX } };
}
