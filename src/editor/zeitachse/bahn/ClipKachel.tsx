import { memo } from 'react';
import { useStore } from 'zustand';
import { clipName } from '../../../lib/clip/name.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { klassen } from '../../../ui/klassen.ts';
import { fehlendeStore } from '../../medien/fehlendestore.ts';
import styles from './ClipKachel.module.css';

interface ClipKachelProps {
  clip: Clip;
  medium: Medium | undefined;
  /** From the lane's upper edge. */
  oben: number;
  gewaehlt: boolean;
  /** Whether there is room for words. */
  benannt: boolean;
  /** So wide that the name is to stay in view. */
  lang: boolean;
  /** How much of its beginning lies under the mark of a transition, in seconds. */
  verdeckt: number;
}

/**
 * One clip on a lane: its frame and its name. Place and width follow the lane's zoom by themselves, so that
 * zooming draws no tile anew.
 */
export const ClipKachel = memo(function ClipKachel({
  clip,
  medium,
  oben,
  gewaehlt,
  benannt,
  lang,
  verdeckt,
}: ClipKachelProps) {
  const dauer = clipDauer(clip);
  const name = clipName(clip, medium);
  const fehlt = useStore(fehlendeStore, ({ ids }) => clip.assetId != null && ids.has(clip.assetId));
  return (
    <div
      className={klassen(
        styles.kachel,
        clip.type !== 'media' ? styles.bunt : medium?.kind !== 'audio' && styles.film,
        fehlt && styles.fehlt,
        gewaehlt && styles.gewaehlt,
        clip.disabled && styles.aus,
        clip.muted && medium?.hasAudio && styles.stumm,
      )}
      data-clip={clip.id}
      style={{ top: oben, '--start': clip.start, '--dauer': dauer, '--verdeckt': verdeckt }}
    >
      {benannt && (
        <span dir="auto" className={klassen(styles.name, lang && styles.lang)}>
          {name}
        </span>
      )}
    </div>
  );
});
