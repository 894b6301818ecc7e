import type { Clip } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';

/** Whether a clip plays at this speed throughout; one with a speed curve plays at none. */
export const spieltMit = ({ speed, tempoKurve }: Clip, tempo: number): boolean =>
  !tempoKurve && Math.abs((speed || 1) - tempo) < 0.005;

/** Gives clips one speed throughout, in one step; speed curves end with it. */
export function tempoSetzen(clipIds: readonly string[], speed: number): void {
  const { patchClip, gesteStarten, gesteBeenden } = editorStore.getState();
  const mehrere = clipIds.length > 1;
  if (mehrere) gesteStarten();
  for (const id of clipIds) patchClip(id, { speed, tempoKurve: undefined });
  if (mehrere) gesteBeenden();
}
