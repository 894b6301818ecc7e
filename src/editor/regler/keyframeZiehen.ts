import type { PointerEvent } from 'react';
import { begrenzt } from '../../lib/begrenzt.ts';
import { kfVerschiebe } from '../../lib/keyframes/karte.ts';
import type { KfFeld } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { ZIEHSCHWELLE, zeigerVerfolgen } from '../ziehen/zeiger.ts';

/** Moves one keyframe along its track, and the playhead with it; a click only jumps there. */
export function keyframeZiehen(druck: PointerEvent<HTMLElement>, clip: Clip, feld: KfFeld, t: number): void {
  if (druck.button !== 0) return;
  druck.stopPropagation();
  druck.preventDefault();
  const { patchClip, setPlayhead, gesteStarten, gesteBeenden } = editorStore.getState();
  const breite = Math.max(1, druck.currentTarget.clientWidth);
  const dauer = clipDauer(clip);
  const hin = (zeit: number) => setPlayhead(clip.start + begrenzt(zeit, 0, dauer));
  let zieht = false;

  gesteStarten(`clip:${clip.id}:kf`);
  zeigerVerfolgen(
    druck,
    ({ clientX }) => {
      const weg = clientX - druck.clientX;
      zieht ||= Math.abs(weg) > ZIEHSCHWELLE;
      if (!zieht) return;
      const neu = t + (weg / breite) * dauer;
      // From the keyframes as they were: whatever the hand only passes over stays.
      patchClip(clip.id, { kf: kfVerschiebe(clip.kf, [feld], t, neu, dauer) });
      hin(neu);
    },
    () => {
      gesteBeenden();
      if (!zieht) hin(t);
    },
  );
}
