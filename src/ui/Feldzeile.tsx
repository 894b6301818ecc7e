import type { ReactNode } from 'react';
import styles from './Feldzeile.module.css';
import { klassen } from './klassen.ts';

interface FeldzeileProps {
  name: string;
  /** Joins the name with the field of that id. */
  fuer?: string;
  /** A sentence under the row. */
  hinweis?: string;
  /** The name is a whole phrase and stands over its controls. */
  oben?: boolean;
  /** Stands at the edge, behind the controls of all rows, such as the button for keyframes. */
  rand?: ReactNode;
  children: ReactNode;
}

/** A setting: its name on the left, its controls on the right, in line with the rows above and below. */
export function Feldzeile({ name, fuer, hinweis, oben, rand, children }: FeldzeileProps) {
  return (
    <div className={klassen(styles.zeile, oben && styles.oben)}>
      <label className={styles.name} htmlFor={fuer}>
        {name}
      </label>
      <div className={styles.felder}>{children}</div>
      {rand}
      {hinweis && <p className={styles.hinweis}>{hinweis}</p>}
    </div>
  );
}
