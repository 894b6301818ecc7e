/*
 * Plays one medium with a position slider below it. `useSpieler` gives the video's props, the
 * position and the jump; the slider shows that position and sets it. While `stumm` is set, the
 * thumbnail, if there is one, is added after the video and a waiting notice takes the slider's
 * place.
 */
import { quelllaenge } from '../../lib/medien/quellauswahl.ts';
import { minSek } from '../../lib/medien/text.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { useSpieler } from '../ansicht/useSpieler.ts';
import styles from './Rollen.module.css';

/** Plays a recording at once; a click on the picture stops it and goes on. */
export function Takespieler({ medium }: { medium: Medium }) {
  const { video, stumm, position, springen } = useSpieler(medium);
  // Both the slider's upper end and the total time in the text, so the two agree.
  const laenge = quelllaenge(medium);
  return (
    <>
      <div className={styles.spieler}>
        <video {...video} autoPlay />
        {stumm && medium.thumb && <img src={medium.thumb} alt="" />}
      </div>
      {stumm ? (
        <p className={styles.wartet}>Dieses Format spielt hier, sobald seine Arbeitskopie fertig ist.</p>
      ) : (
        <div className={styles.stelle}>
          <Schieberegler
            aria-label="Stelle in der Aufnahme"
            min={0}
            max={laenge}
            step={0.1}
            value={position}
            onChange={({ target }) => springen(Number(target.value))}
          />
          {minSek(position)} / {minSek(laenge)}
        </div>
      )}
    </>
  );
}
