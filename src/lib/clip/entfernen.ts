import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';

/** The clips that stay when some are deleted; with `aufruecken` the later ones of each track close the gaps. */
export function ohneClips(clips: readonly Clip[], ids: readonly string[], aufruecken = false): Clip[] {
  const weg = new Set(ids);
  const bleibende = clips.filter((clip) => !weg.has(clip.id));
  if (!aufruecken) return bleibende;

  const frei = new Map<string, number>();
  const aufgerueckt = new Map<string, Clip>();
  const dieGeloeschtenZuerst = (a: Clip, b: Clip) => Number(weg.has(b.id)) - Number(weg.has(a.id));
  for (const clip of clips.toSorted((a, b) => a.start - b.start || dieGeloeschtenZuerst(a, b))) {
    const davor = frei.get(clip.trackId) ?? 0;
    if (weg.has(clip.id)) frei.set(clip.trackId, davor + clipDauer(clip));
    else if (davor) aufgerueckt.set(clip.id, { ...clip, start: Math.max(0, clip.start - davor) });
  }
  return bleibende.map((clip) => aufgerueckt.get(clip.id) ?? clip);
}
