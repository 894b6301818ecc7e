import type { ClipAnimation } from '../projekt/stile.ts';

/** Id that stands for "no animation". */
export const KEINE_ANIMATION = 'keine';

/** The animation record that every clip starts from. */
export const ANIMATION_STANDARD: ClipAnimation = {
  ein: KEINE_ANIMATION,
  aus: KEINE_ANIMATION,
  kombo: KEINE_ANIMATION,
  dauerEin: 0.5,
  dauerAus: 0.5,
};

/** Older projects keep one duration for both ends. */
export type GespeicherteAnimation = Partial<ClipAnimation> & { dauer?: number };

/** A stored animation record with every field filled in. */
export function animationVoll({ dauer, ...stand }: GespeicherteAnimation = {}): ClipAnimation {
  const beideEnden = dauer === undefined ? {} : { dauerEin: dauer, dauerAus: dauer };
  return { ...ANIMATION_STANDARD, ...beideEnden, ...stand };
}
