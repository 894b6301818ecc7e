import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';

/** Whether a clip plays at this speed throughout; one with a speed curve plays at none. */
export const spieltMit = ({ speed, tempoKurve }: Clip, tempo: number): boolean =>
  !tempoKurve && Math.abs((speed || 1) - tempo) < 0.005;

/** Clips from the lowest picture up, sounds last: what plays beside the film comes after it. */
function filmZuerst({ tracks }: Projekt, clips: readonly Clip[]): Clip[] {
  const rang = new Map(
    tracks.map(({ id, kind, index }) => [id, kind === 'video' ? index : tracks.length + index]),
  );
  return clips.toSorted((a, b) => rang.get(a.trackId)! - rang.get(b.trackId)!);
}

/** Gives clips one speed throughout, in one step; speed curves end with it. */
export function tempoSetzen(clipIds: readonly string[], speed: number): void {
  const { project, patchClip, gesteStarten, gesteBeenden } = editorStore.getState();
  const gemeinte = clipsMitIds(project, clipIds);
  const mehrere = gemeinte.length > 1;
  if (mehrere) gesteStarten();
  for (const clip of filmZuerst(project, gemeinte)) {
    const jetzt = clipMitId(editorStore.getState().project.clips, clip.id);
    // A title that went along with the film is as short as it should be.
    const istMit = jetzt && clip.type !== 'media' && Math.abs(clipDauer(jetzt) - clipDauer(clip)) > 0.001;
    if (!istMit) patchClip(clip.id, { speed, tempoKurve: undefined });
  }
  if (mehrere) gesteBeenden();
}
