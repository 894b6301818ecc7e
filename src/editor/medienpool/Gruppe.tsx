import type { ReactNode } from 'react';
import styles from './Gruppe.module.css';

interface GruppeProps {
  titel?: string;
  /** A control at the right end of the title. */
  knopf?: ReactNode;
  /** Explains what is in it, or why there is nothing. */
  hinweis?: string;
  children?: ReactNode;
}

/** A headed part of a tab. */
export function Gruppe({ titel, knopf, hinweis, children }: GruppeProps) {
  return (
    <section className={styles.gruppe}>
      {titel && (
        <header className={styles.kopf}>
          <h3 className={styles.titel}>{titel}</h3>
          {knopf}
        </header>
      )}
      {children}
      {hinweis && <p className={styles.hinweis}>{hinweis}</p>}
    </section>
  );
}
