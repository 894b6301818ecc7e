import type { ReactNode } from 'react';
import { klassen } from './klassen.ts';
import styles from './Statuszeile.module.css';

interface StatuszeileProps {
  /** What happened last, in one sentence. */
  text: string;
  /** Colour of the dot before it. */
  stand?: 'ruhig' | 'arbeitet' | 'warnung';
  /** Facts at the right end. */
  children?: ReactNode;
}

/** Bottom edge of the editor: the last thing that happened, and what the project holds. */
export function Statuszeile({ text, stand = 'ruhig', children }: StatuszeileProps) {
  return (
    <footer className={styles.zeile}>
      <span className={klassen(styles.punkt, styles[stand])} />
      <output className={styles.text} data-tipp={text}>
        {text}
      </output>
      <span className={styles.rechts}>{children}</span>
    </footer>
  );
}
