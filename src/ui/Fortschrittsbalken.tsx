import { Progress } from '@base-ui/react/progress';
import { begrenzt } from '../lib/begrenzt.ts';
import styles from './Fortschrittsbalken.module.css';

interface FortschrittProps {
  /** From 0 to 1; null while nobody can tell how long it takes. */
  anteil: number | null;
  /** What is being done. */
  text: string;
  /** Stands under the bar, such as the time that is left. */
  rest?: string;
}

/** How far a long piece of work has come. */
export function Fortschrittsbalken({ anteil, text, rest }: FortschrittProps) {
  const prozent = anteil === null ? null : Math.round(begrenzt(anteil, 0, 1) * 100);
  return (
    <Progress.Root className={styles.fortschritt} value={prozent}>
      <Progress.Label className={styles.text}>{text}</Progress.Label>
      <span className={styles.prozent}>{prozent !== null && `${prozent} %`}</span>
      <Progress.Track className={styles.spur}>
        <Progress.Indicator className={styles.balken} />
      </Progress.Track>
      {rest !== undefined && <span className={styles.rest}>{rest}</span>}
    </Progress.Root>
  );
}
