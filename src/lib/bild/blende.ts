import { begrenzt } from '../begrenzt.ts';
import { eingeblendet } from '../einblenden.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';

/** Seconds that a clip's picture takes to appear and to vanish; neither lasts longer than the clip. */
export function blendzeiten(clip: Clip): { ein: number; aus: number } {
  const laenge = clipDauer(clip);
  return { ein: begrenzt(clip.bildEin ?? 0, 0, laenge), aus: begrenzt(clip.bildAus ?? 0, 0, laenge) };
}

/** Share of its opacity that the picture fades leave a clip at clip time `u`. */
export function bildblende(clip: Clip, u: Sekunden<'clip'>): number {
  const { ein, aus } = blendzeiten(clip);
  return eingeblendet(u, ein) * eingeblendet(clipDauer(clip) - u, aus);
}
