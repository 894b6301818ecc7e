import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../zeitachse/dauer.ts';

/** The clips that stay when some are deleted; with `aufruecken` the later ones of each track close the gaps. */
export function ohneClips(clips: readonly Clip[], ids: readonly string[], aufruecken = false): Clip[] {
  const weg = new Set(ids);
  const bleibende = clips.filter((clip) => !weg.has(clip.id));
  if (!aufruecken) return bleibende;

  const luecken = clips.filter((clip) => weg.has(clip.id));
  return bleibende.map((clip) => {
    const davor = luecken.filter(({ trackId, start }) => trackId === clip.trackId && start <= clip.start);
    const frei = davor.reduce((summe, luecke) => summe + clipDauer(luecke), 0);
    return frei ? { ...clip, start: Math.max(0, clip.start - frei) } : clip;
  });
}
