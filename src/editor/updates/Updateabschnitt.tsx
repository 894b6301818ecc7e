import type { ReactNode } from 'react';
import styles from './Updates.module.css';

interface AbschnittProps {
  titel: string;
  /** Stands beside the title. */
  knopf?: ReactNode;
  children?: ReactNode;
}

/** One way to an update, or one thing about it. */
export const Updateabschnitt = ({ titel, knopf, children }: AbschnittProps) => (
  <section className={styles.abschnitt}>
    <header>
      <h3>{titel}</h3>
      {knopf}
    </header>
    {children}
  </section>
);
