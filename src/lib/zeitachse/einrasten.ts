import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { aufBild } from './bildraster.ts';

/** Pixels within which a time snaps. */
const RAST_PIXEL = 8;

/** A time after snapping, and the target that it met. */
export interface Rastung {
  t: Sekunden<'film'>;
  hit: number | null;
}

/** What the hand holds: the clips that move, or the one whose edge does. */
interface Gehaltenes {
  clips: ReadonlySet<string>;
  /** With a moving edge the clip's sound stays, so its beats are still good targets. */
  nurKanten?: boolean;
}

/**
 * The times that a gesture may snap to: 0, clip edges and beats, then markers. What the hand holds is none. Edges are
 * met exactly, so that clips touch, all else on the nearest frame.
 */
export function rastPunkte(
  { clips, assets, markers, settings: { fps } }: Pick<Projekt, 'clips' | 'assets' | 'markers' | 'settings'>,
  gehalten?: Gehaltenes,
): Sekunden<'film'>[] {
  const punkte = [0];
  for (const clip of clips) {
    const haelt = gehalten?.clips.has(clip.id);
    if (!haelt) punkte.push(clip.start, clipEnde(clip));
    if (!haelt || gehalten?.nurKanten)
      punkte.push(...beatZeiten(clip, assets).map((beat) => aufBild(beat, fps)));
  }
  for (const marker of markers) punkte.push(aufBild(marker.time, fps));
  return punkte;
}

function beatZeiten(clip: Clip, assets: Projekt['assets']): number[] {
  const beats = assets[clip.assetId ?? '']?.beats ?? [];
  return clipBeats(clip, beats).map((zeit) => clip.start + zeit);
}

/** The beats that a clip plays, in seconds after its start. */
export function clipBeats(clip: Clip, beats: readonly Sekunden<'datei'>[]): Sekunden<'clip'>[] {
  return beats
    .filter((beat) => beat >= clip.in && beat <= clip.out)
    .map((beat) => quelleZuClipZeit(clip, beat));
}

/** The nearest target within reach, or the time itself. At equal distances the playhead wins, then the earlier one. */
export function einrasten(
  zeit: Sekunden<'film'>,
  punkte: readonly Sekunden<'film'>[],
  abspielkopf: Sekunden<'film'>,
  zoom: number,
): Rastung {
  let abstand = RAST_PIXEL / zoom;
  let hit: number | null = null;
  const pruefen = (punkt: number) => {
    const weite = Math.abs(punkt - zeit);
    if (weite >= abstand) return;
    abstand = weite;
    hit = punkt;
  };
  pruefen(abspielkopf);
  punkte.forEach(pruefen);
  return { t: hit ?? zeit, hit };
}

/**
 * Snaps what moves as a whole. The first of its edges that finds a target decides; each lies `kanten` seconds
 * behind the time that moves.
 */
export function kantenEinrasten(
  zeit: Sekunden<'film'>,
  kanten: readonly number[],
  rasten: (zeit: number) => Rastung,
): Rastung {
  for (const kante of kanten) {
    const { t, hit } = rasten(zeit + kante);
    if (hit !== null && t >= kante) return { t: t - kante, hit };
  }
  return { t: zeit, hit: null };
}
