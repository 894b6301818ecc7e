import type { ReactNode } from 'react';
import { klassen } from './klassen.ts';
import styles from './Statuszeile.module.css';

interface StatuszeileProps {
  /** What happened last, in one sentence. */
  text: string;
  /** The text tells of something that went wrong. */
  fehler?: boolean;
  /** Something needs the user; the dot before the text says so. */
  warnung?: boolean;
  /** Facts at the right end. */
  children?: ReactNode;
}

/** Bottom edge of the editor: the last thing that happened, and what the project holds. */
export function Statuszeile({ text, fehler, warnung = fehler, children }: StatuszeileProps) {
  return (
    <footer className={styles.zeile}>
      <span className={klassen(styles.punkt, warnung && styles.warnung)} />
      <output className={klassen(styles.text, fehler && styles.fehler)} data-tipp={text}>
        {text}
      </output>
      <span className={styles.rechts}>{children}</span>
    </footer>
  );
}
