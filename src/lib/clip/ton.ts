import { kfBereinigen } from '../keyframes/karte.ts';
import type { Clip } from '../projekt/typen.ts';
import { ohneFenster } from './fenster.ts';
import { clipKopien } from './kopieren.ts';

/** The sound of a clip as a clip of its own: no look, and of the keyframes only those of the volume. */
export function tonKopie(clip: Clip): Clip {
  const { filterId, chroma, farbe, farbeAus, animation, kf, ...rest } = ohneFenster(clipKopien([clip])[0]!);
  return { ...rest, muted: false, effekte: [], ...(kf?.volume && { kf: { volume: kf.volume } }) };
}

/** Fields of a clip whose sound went to another one. */
export function ohneTon({ kf }: Clip): Partial<Clip> {
  return { muted: true, kf: kfBereinigen({ ...kf, volume: undefined }) };
}
