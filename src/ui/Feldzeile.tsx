import type { ReactNode } from 'react';
import styles from './Feldzeile.module.css';

interface FeldzeileProps {
  name: string;
  /** Joins the name with the field of that id. */
  fuer?: string;
  /** A sentence under the row. */
  hinweis?: string;
  children: ReactNode;
}

/** A setting: its name on the left, its controls on the right, in line with the rows above and below. */
export function Feldzeile({ name, fuer, hinweis, children }: FeldzeileProps) {
  return (
    <div className={styles.zeile}>
      <label className={styles.name} htmlFor={fuer}>
        {name}
      </label>
      <div className={styles.felder}>{children}</div>
      {hinweis && <p className={styles.hinweis}>{hinweis}</p>}
    </div>
  );
}
