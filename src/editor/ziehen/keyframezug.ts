import { begrenzt } from '../../lib/begrenzt.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { ZIEHSCHWELLE } from './zeiger.ts';

/**
 * Takes the keyframes at a clip time into the hand. `verschieben` writes them at another one, from what they were at the
 * press: whatever the hand only passes over stays. They move along the clip in one undo step, and the playhead goes with
 * them; a click only jumps there.
 */
export function keyframezug(clip: Clip, t: Sekunden<'clip'>, verschieben: (nach: Sekunden<'clip'>) => void) {
  const { setPlayhead, gesteStarten, gesteBeenden } = editorStore.getState();
  const hin = (zeit: number) => setPlayhead(clip.start + begrenzt(zeit, 0, clipDauer(clip)));
  let bewegt = false;
  gesteStarten();
  return {
    /** How far the hand is from where it pressed, in pixels and in seconds. */
    ziehen(pixel: number, sekunden: number): void {
      bewegt ||= Math.abs(pixel) > ZIEHSCHWELLE;
      if (!bewegt) return;
      verschieben(t + sekunden);
      hin(t + sekunden);
    },
    /** Tells whether anything has moved. */
    beenden(): boolean {
      gesteBeenden();
      if (!bewegt) hin(t);
      return bewegt;
    },
  };
}
