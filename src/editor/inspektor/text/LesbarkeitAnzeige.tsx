/*
 * Shows how readable a title is, as a ratio with a sentence below. A single finding feeds the
 * number, its colour and the sentence, so they can't contradict each other. The number is rounded
 * for display only: the verdict gets the finding itself.
 */
import type { TextStil } from '../../../lib/projekt/stile.ts';
import { gutLesbar, lesbarkeit, lesbarkeitText } from '../../../lib/text/lesbarkeit.ts';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import styles from '../Inspektor.module.css';

/** Whether a title can be read over any video. */
export function LesbarkeitAnzeige({ stil }: { stil: TextStil }) {
  const befund = lesbarkeit(stil);
  return (
    <div className={styles.gruppe}>
      <Feldzeile name="Lesbarkeit">
        <span className={gutLesbar(befund) ? styles.gut : styles.schlecht}>{befund.wert.toFixed(1)}:1</span>
      </Feldzeile>
      <Hinweis>{lesbarkeitText(befund)}</Hinweis>
    </div>
  );
}
