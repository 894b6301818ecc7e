import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { hatTempoKurve, kurvenDauer, type Spielbereich } from './zeiten.ts';

/** The shortest time that a clip takes on the timeline. */
export const KLEINSTE_DAUER = 0.04;

/** Seconds that a clip takes on the timeline. */
export function clipDauer(clip: Spielbereich): number {
  const dauer = hatTempoKurve(clip) ? kurvenDauer(clip) : (clip.out - clip.in) / (clip.speed || 1);
  return Math.max(KLEINSTE_DAUER, dauer);
}

/** Timeline time at which a clip ends. */
export function clipEnde(clip: Spielbereich & Pick<Clip, 'start'>): Sekunden<'film'> {
  return clip.start + clipDauer(clip);
}

/** Timeline time at which the last of some clips ends; 0 without any. */
export function letztesEnde(clips: readonly Clip[]): Sekunden<'film'> {
  return clips.reduce((ende, clip) => Math.max(ende, clipEnde(clip)), 0);
}
