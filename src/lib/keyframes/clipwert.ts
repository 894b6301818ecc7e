import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { type KfFeld, kfWert } from './liste.ts';

/** Value of a property that neither keyframes nor the clip itself set. */
const OHNE_WERT: Record<KfFeld, number> = {
  scale: 1,
  posX: 0,
  posY: 0,
  rotation: 0,
  opacity: 1,
  volume: 1,
  ankerX: 0,
  ankerY: 0,
};

/** The value that a property of a clip has at a clip time, wherever it comes from. */
export function clipWert(clip: Clip, feld: KfFeld, zeit: Sekunden<'clip'>): number {
  return kfWert(clip, feld, zeit, clip[feld] ?? OHNE_WERT[feld]);
}
