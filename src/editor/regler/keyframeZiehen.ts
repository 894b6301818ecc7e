/*
 * Turns a press on a keyframe track into a drag: pixels are converted to seconds of the clip and
 * passed to `keyframezug`, which gets the callback that moves the keyframe.
 */
import type { PointerEvent } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { keyframezug } from '../ziehen/keyframezug.ts';
import { zeigerVerfolgen } from '../ziehen/zeiger.ts';

/** Moves a keyframe along its track, which is as wide as the pressed element. */
export function keyframeZiehen(
  druck: PointerEvent<HTMLElement>,
  clip: Clip,
  t: Sekunden<'clip'>,
  verschieben: (nach: Sekunden<'clip'>) => void,
): void {
  if (druck.button !== 0) return;
  druck.stopPropagation();
  druck.preventDefault();
  // A clip of 10 seconds on 200 pixels gives 0.05 seconds per pixel. The 1 prevents a division by
  // zero.
  const jePixel = clipDauer(clip) / Math.max(1, druck.currentTarget.clientWidth);
  const { ziehen, beenden } = keyframezug(clip, t, verschieben);
  zeigerVerfolgen(
    druck,
    ({ clientX }) => {
      // Measured from the press, not from the last move.
      const weg = clientX - druck.clientX;
      ziehen(weg, weg * jePixel);
    },
    beenden,
  );
}
