import type { ReactNode } from 'react';
import { klassen } from '../../ui/klassen.ts';
import styles from './Zeile.module.css';

interface ZeileProps {
  name: string;
  /** One quiet sentence under the name. */
  hinweis?: ReactNode;
  /** The hint is a path, which may break anywhere. */
  pfad?: boolean;
  /** Joins the name with the field of that id. */
  fuer?: string;
  children: ReactNode;
}

/** One setting: what it is on the left, its controls on the right. */
export function Zeile({ name, hinweis, pfad, fuer, children }: ZeileProps) {
  return (
    <div className={styles.zeile}>
      <div className={styles.worte}>
        <label htmlFor={fuer}>{name}</label>
        {hinweis && <p className={klassen(styles.hinweis, pfad && styles.pfad)}>{hinweis}</p>}
      </div>
      <div className={styles.felder}>{children}</div>
    </div>
  );
}

/** What a tab is about, over its settings. */
export const Einleitung = ({ children }: { children: ReactNode }) => (
  <p className={styles.einleitung}>{children}</p>
);

/** A note about the settings above it. */
export const Zeilennotiz = ({ children }: { children: ReactNode }) => (
  <p className={styles.notiz}>{children}</p>
);

/** Tells what a button of the tab has done. */
export const Zeilenmeldung = ({ children }: { children: string }) => (
  <p className={styles.meldung} role="status">
    {children}
  </p>
);
