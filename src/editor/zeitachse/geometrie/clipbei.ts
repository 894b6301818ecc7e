import type { Clip, Uebergang } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { type Bahnmass, bahnBei } from '../../../lib/zeitachse/masse.ts';
import { kachelBreite } from './kachel.ts';

/** A place over the lanes in pixels. */
interface Stelle {
  x: number;
  y: number;
}

/** Narrowest mark of a transition. */
const MARKE = 14;

/** Width of the mark on the seam of two clips. */
function markenBreite({ duration }: Uebergang, zoom: number): number {
  return Math.max(MARKE, duration * zoom);
}

/** The transition whose mark lies at a place; marks lie over the clips. */
export function uebergangBei(
  uebergaenge: readonly Uebergang[],
  clips: readonly Clip[],
  bahnen: readonly Bahnmass[],
  { x, y }: Stelle,
  zoom: number,
): Uebergang | undefined {
  const spurId = bahnBei(bahnen, y)?.spur.id;
  return uebergaenge.find((uebergang) => {
    if (uebergang.trackId !== spurId) return false;
    const links = clips.find((clip) => clip.id === uebergang.aClipId);
    return links && Math.abs(clipEnde(links) * zoom - x) <= markenBreite(uebergang, zoom) / 2;
  });
}

/**
 * The clip at a place over the lanes. Where several overlap it is a selected one, since its edges must stay in
 * reach, else the one on top.
 */
export function clipBei(
  clips: readonly Clip[],
  bahnen: readonly Bahnmass[],
  { x, y }: Stelle,
  zoom: number,
  gewaehlt: readonly string[],
): Clip | undefined {
  const spurId = bahnBei(bahnen, y)?.spur.id;
  const hier = clips.filter((clip) => {
    const links = clip.start * zoom;
    return clip.trackId === spurId && x >= links && x < links + kachelBreite(clip, zoom);
  });
  return hier.find((clip) => gewaehlt.includes(clip.id)) ?? hier.at(-1);
}
