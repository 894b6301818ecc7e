import { memo } from 'react';
import { clipName } from '../../../lib/clip/name.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { klassen } from '../../../ui/klassen.ts';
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
}: ClipKachelProps) {
  const dauer = clipDauer(clip);
  const name = clipName(clip, medium);
  return (
    <div
      className={klassen(
        styles.kachel,
        clip.type !== 'media' ? styles.bunt : medium?.kind !== 'audio' && styles.film,
        gewaehlt && styles.gewaehlt,
        clip.disabled && styles.aus,
        clip.muted && medium?.hasAudio && styles.stumm,
      )}
      data-clip={clip.id}
      style={{ top: oben, '--start': clip.start, '--dauer': dauer }}
    >
      {benannt && (
        <span dir="auto" className={klassen(styles.name, lang && styles.lang)}>
          {name}
        </span>
      )}
    </div>
  );
});
