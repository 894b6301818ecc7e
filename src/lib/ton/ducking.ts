import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';

/** A stretch in which somebody speaks over a clip, in seconds of the clip. */
export type Sprechfenster = [von: Sekunden<'clip'>, bis: Sekunden<'clip'>];

/** What is left of a clip's volume while somebody speaks. */
const DUCK_PEGEL = 0.28;
/** Seconds in which the volume falls before a window and comes back after it. */
export const DUCK_RAMPE = 0.18;

/** Pauses up to this many seconds don't bring the volume back. */
const LUECKE = 0.4;
const KUERZESTES_FENSTER = 0.05;

/**
 * The stretches in which others speak over a clip that ducks. They begin and end where the speech does, also beside
 * the clip: a cut under speech is not heard. Speech on a muted track ducks nothing.
 */
export function duckFenster(
  { clips, tracks, assets }: Pick<Projekt, 'clips' | 'tracks' | 'assets'>,
  musik: Clip,
): Sprechfenster[] {
  const hoerbar = new Set(tracks.filter(({ muted }) => !muted).map(({ id }) => id));
  const spricht = (clip: Clip) =>
    !clip.disabled &&
    !clip.ducking &&
    !clip.muted &&
    clip.trackId !== musik.trackId &&
    hoerbar.has(clip.trackId) &&
    Boolean(clip.assetId && assets[clip.assetId]?.hasAudio);
  const einzelne = clips
    .filter((clip) => clip.id !== musik.id && spricht(clip))
    .map((clip): Sprechfenster => [clip.start - musik.start, clipEnde(clip) - musik.start])
    .sort(([a], [b]) => a - b);

  const fenster: Sprechfenster[] = [];
  for (const [von, bis] of einzelne) {
    const letztes = fenster.at(-1);
    if (letztes && von <= letztes[1] + LUECKE) letztes[1] = Math.max(letztes[1], bis);
    else fenster.push([von, bis]);
  }
  const laenge = clipDauer(musik);
  return fenster.filter(
    ([von, bis]) => bis - von > KUERZESTES_FENSTER && bis + DUCK_RAMPE > 0 && von - DUCK_RAMPE < laenge,
  );
}

/** What the windows leave of the volume at clip time `u`. */
export function duckFaktor(fenster: readonly Sprechfenster[], u: Sekunden<'clip'>): number {
  const tiefen = fenster.map(([von, bis]) => Math.min(u - von, bis - u) + DUCK_RAMPE);
  return 1 - (1 - DUCK_PEGEL) * Math.min(1, Math.max(0, ...tiefen) / DUCK_RAMPE);
}
