import type { GeltenderUebergang } from '../../../lib/bild/uebergang.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { type Bahnmass, bahnBei } from '../../../lib/zeitachse/masse.ts';
import { bahnclips, kachelLage } from './bahnclips.ts';
import { kantenBreite } from './griffe.ts';
import { kachelBreite, kachelOben } from './kachel.ts';

/** A place over the lanes in pixels. */
interface Stelle {
  x: number;
  y: number;
}

/** Narrowest mark of a transition. */
const MARKE = 14;

/** The transition whose mark lies at a place; marks lie over the clips. */
export function uebergangBei(
  geltende: readonly GeltenderUebergang[],
  bahnen: readonly Bahnmass[],
  { x, y }: Stelle,
  zoom: number,
): GeltenderUebergang | undefined {
  const spurId = bahnBei(bahnen, y)?.spur.id;
  return geltende.find(
    ({ von, bis, spurId: ihre }) =>
      ihre === spurId && Math.abs(bis * zoom - x) <= Math.max(MARKE, (bis - von) * zoom) / 2,
  );
}

/**
 * The clip at a place over the lanes. Where several overlap it is the one that is seen there, but the edges of a
 * selected one stay in reach.
 */
export function clipBei(
  clips: readonly Clip[],
  bahnen: readonly Bahnmass[],
  { x, y }: Stelle,
  zoom: number,
  gewaehlt: readonly string[],
): Clip | undefined {
  const bahn = bahnBei(bahnen, y);
  if (!bahn) return undefined;
  const inhalt = bahnclips(clips, bahn.spur.id);
  const hier = inhalt.clips.filter((clip) => {
    const links = clip.start * zoom;
    return x >= links && x < links + kachelBreite(clip, zoom);
  });
  if (hier.length < 2) return hier[0];

  const amRand = (clip: Clip) => {
    const breite = kachelBreite(clip, zoom);
    const links = x - clip.start * zoom;
    return Math.min(links, breite - links) < kantenBreite(breite);
  };
  const sichtbar = (clip: Clip) => y >= bahn.oben + kachelOben(kachelLage(clips, bahn, clip));
  return (
    hier.findLast((clip) => gewaehlt.includes(clip.id) && amRand(clip)) ?? hier.findLast(sichtbar) ?? hier[0]
  );
}
