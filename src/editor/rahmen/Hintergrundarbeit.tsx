import { useStore } from 'zustand';
import { arbeitStore } from '../medien/arbeit.ts';
import styles from './Hintergrundarbeit.module.css';

const WORTE = { lesen: 'Datei', kopieren: 'Arbeitskopie' } as const;

/** How far the import and the working copies have come; nothing while none is under way. */
export function Hintergrundarbeit() {
  const arbeit = useStore(arbeitStore);
  return (['lesen', 'kopieren'] as const).map((art) => {
    const { fertig, von } = arbeit[art];
    const text = `${WORTE[art]} ${Math.min(fertig + 1, von)} von ${von}`;
    return (
      von > 0 && (
        <span
          key={art}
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
      )
    );
  });
}
