import { begrenzt } from '../begrenzt.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { duckFaktor, duckFenster } from './ducking.ts';

/** A clip can be made twice as loud as its file. */
const LAUTESTE = 2;

/** Volume factor of a clip at clip time `u`: its own one, its fades, and what speech above it leaves. */
export function clipLautstaerke(clip: Clip, u: number, projekt: Projekt): number {
  const { fadeIn, fadeOut } = clip;
  const rest = clipDauer(clip) - u;
  let wert = begrenzt(clipWert(clip, 'volume', u), 0, LAUTESTE);
  if (u < fadeIn) wert *= Math.max(0, u / fadeIn);
  if (rest < fadeOut) wert *= Math.max(0, rest / fadeOut);
  return clip.ducking ? wert * duckFaktor(duckFenster(projekt, clip), u) : wert;
}
