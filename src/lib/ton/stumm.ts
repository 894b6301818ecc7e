import type { Spur } from '../projekt/typen.ts';

/** Whether nothing of a track is heard: it is muted, or others are solo and it is not. */
export function spurStumm(spur: Spur | undefined, spuren: readonly Spur[]): boolean {
  if (!spur) return false;
  return spur.muted || (!spur.solo && spuren.some(({ solo }) => solo));
}
