import { fensterBleiben } from '../farbe/fensterbezug.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Projekt, Projekteinstellungen, Spur } from '../projekt/typen.ts';
import { mitEinfahrt } from '../sticker/einfahrt.ts';
import { clipzeitNachTempo } from '../tempo/zeiten.ts';
import { mitNeuenSpuren } from '../zeitachse/platzierung.ts';
import { clipzeitAendern } from './clipzeit.ts';
import { wieGesehen } from './eingefasst.ts';

/** Fields to be written into a clip; one given as undefined is taken out. */
export interface Clippatch {
  id: string;
  patch: Partial<Clip>;
}

/**
 * The fields to write so that a clip keeps its moving parts: a new tempo takes along everything that lies in clip
 * time, unless the fields bring that themselves.
 */
export function mitTempo(clip: Clip, felder: Partial<Clip>): Partial<Clip> {
  if (!('speed' in felder || 'tempoKurve' in felder)) return felder;
  const neu = clipzeitAendern(clip, clipzeitNachTempo(clip, { ...clip, ...felder }));
  const bewegte = Object.entries(neu).filter(([feld, wert]) => wert !== clip[feld as keyof Clip]);
  return { ...Object.fromEntries(bewegte), ...felder };
}

/** What says which part of its file a clip shows. */
const ZUSCHNITT = ['zuschnitt', 'zuschnittKf', 'zuschnittFest'] as const;

/**
 * The clip with fields written into it, as somebody sets them who sees only what moves within its ends. `rahmen` is that of
 * its timeline.
 */
export function mitFeldern(
  clip: Clip,
  felder: Partial<Clip>,
  rahmen?: Pick<Projekteinstellungen, 'width' | 'height'>,
): Clip {
  const neu = { ...clip };
  const alle = rahmen ? mitEinfahrt(clip, felder, rahmen) : felder;
  felderSetzen(neu, mitTempo(clip, wieGesehen(clip, alle)));
  return ZUSCHNITT.some((feld) => feld in felder) ? fensterBleiben(clip, neu) : neu;
}

/** The project with more clips on its open timeline, and with the tracks that were made for them. */
export const mitNeuenClips = (
  projekt: Projekt,
  clips: readonly Clip[],
  neueSpuren: readonly Spur[] = [],
): Projekt => ({
  ...projekt,
  ...(neueSpuren.length > 0 && { tracks: mitNeuenSpuren(projekt.tracks, neueSpuren) }),
  clips: [...projekt.clips, ...clips],
});

/** A new project with fields written into any number of clips of the open timeline; the given one stays. */
export function mitGeaendertenClips(projekt: Projekt, patches: readonly Clippatch[]): Projekt {
  const nachId = new Map(projekt.clips.map((clip) => [clip.id, clip]));
  const neue = new Map<string, Clip>();
  for (const { id, patch } of patches) {
    const clip = neue.get(id) ?? nachId.get(id);
    if (!clip) continue;
    neue.set(id, mitFeldern(clip, patch, projekt.settings));
  }
  return clipsErsetzen(projekt, [...neue.values()]);
}

/** The project with changed clips of the open timeline in the place of those with their ids. */
export function clipsErsetzen(projekt: Projekt, neue: readonly Clip[]): Projekt {
  const nachId = new Map(neue.map((clip) => [clip.id, clip]));
  return { ...projekt, clips: projekt.clips.map((clip) => nachId.get(clip.id) ?? clip) };
}

/** The clips of the open timeline with the given ids, in the order of the project. */
export function clipsMitIds(projekt: Projekt, ids: readonly string[]): Clip[] {
  const gesucht = new Set(ids);
  return projekt.clips.filter((clip) => gesucht.has(clip.id));
}
