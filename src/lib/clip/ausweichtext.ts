import type { Projekt, Spur } from '../projekt/typen.ts';
import { spurKuerzel } from '../zeitachse/masse.ts';
import type { Platzierung } from '../zeitachse/platzierung.ts';

/** What to tell the user when a clip could not go where it was meant to; null when it could. */
export function ausweichText({ name, neu, grund }: Platzierung): string | null {
  if (grund === 'wunsch') return null;
  return neu ? `Platz belegt - neue Spur „${name}" angelegt.` : `Platz belegt - auf „${name}" ausgewichen.`;
}

const aufText = (spuren: readonly Spur[]): string =>
  spuren.length
    ? `Platz belegt - auf ${spuren.map((spur) => `„${spurKuerzel(spur)}"`).join(', ')} ausgewichen.`
    : '';

/** The same for clips that lie in the project by now; empty when all of them are where they were meant to be, on `spurId`. */
export function ausgewichenText(
  { tracks, clips }: Pick<Projekt, 'tracks' | 'clips'>,
  clipIds: readonly string[],
  spurId: string,
): string {
  const art = tracks.find(({ id }) => id === spurId)?.kind;
  const belegte = new Set(clips.filter(({ id }) => clipIds.includes(id)).map(({ trackId }) => trackId));
  return aufText(tracks.filter(({ id, kind }) => kind === art && id !== spurId && belegte.has(id)));
}

/** The same for clips that were meant to be on a track each, by their ids. */
export function gruppeAusgewichenText(
  { tracks, clips }: Pick<Projekt, 'tracks' | 'clips'>,
  wuensche: ReadonlyMap<string, string>,
): string {
  const ausgewichene = clips.filter(({ id, trackId }) => (wuensche.get(id) ?? trackId) !== trackId);
  const belegte = new Set(ausgewichene.map(({ trackId }) => trackId));
  return aufText(tracks.filter(({ id }) => belegte.has(id)));
}
