import { useStore } from 'zustand';
import { arbeitStore } from '../medien/arbeit.ts';
import styles from './Hintergrundarbeit.module.css';

const WORTE = { lesen: 'Datei', kopieren: 'Arbeitskopie' } as const;

/** How far an import has come, and after it the working copies; nothing while none is under way. */
export function Hintergrundarbeit() {
  const arbeit = useStore(arbeitStore);
  const art = arbeit.lesen.von > 0 ? 'lesen' : 'kopieren';
  const { fertig, von } = arbeit[art];
  if (!von) return null;
  const text = `${WORTE[art]} ${fertig + 1} von ${von}`;
  return (
    <span
      role="progressbar"
      aria-label={WORTE[art]}
      aria-valuemax={von}
      aria-valuenow={fertig}
      aria-valuetext={text}
      className={styles.arbeit}
    >
      {text}
      <span className={styles.spur}>
        <span className={styles.balken} style={{ scale: `${fertig / von} 1` }} />
      </span>
    </span>
  );
}
