import { begrenzt } from '../../lib/begrenzt.ts';
import { kfVerschiebe } from '../../lib/keyframes/karte.ts';
import type { KfFeld } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { ZIEHSCHWELLE } from './zeiger.ts';

/**
 * Takes the keyframes at a clip time into the hand, those of some properties or of all (null). They move along the clip
 * in one undo step, and the playhead goes with them; a click only jumps there.
 */
export function keyframezug(clip: Clip, felder: readonly KfFeld[] | null, t: Sekunden<'clip'>) {
  const { patchClip, setPlayhead, gesteStarten, gesteBeenden } = editorStore.getState();
  const dauer = clipDauer(clip);
  const hin = (zeit: number) => setPlayhead(clip.start + begrenzt(zeit, 0, dauer));
  let bewegt = false;
  gesteStarten(`clip:${clip.id}:kf`);
  return {
    /** How far the hand is from where it pressed, in pixels and in seconds. */
    ziehen(pixel: number, sekunden: number): void {
      bewegt ||= Math.abs(pixel) > ZIEHSCHWELLE;
      if (!bewegt) return;
      const neu = t + sekunden;
      // From the keyframes as they were: whatever the hand only passes over stays.
      patchClip(clip.id, { kf: kfVerschiebe(clip.kf, felder, t, neu, dauer) });
      hin(neu);
    },
    /** Tells whether anything has moved. */
    beenden(): boolean {
      gesteBeenden();
      if (!bewegt) hin(t);
      return bewegt;
    },
  };
}
