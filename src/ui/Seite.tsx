import type { ReactNode } from 'react';
import styles from './Seite.module.css';

interface SeiteProps {
  titel: string;
  /** What the page is for. */
  satz: ReactNode;
  children: ReactNode;
}

/** A page of the start window below its title. */
export function Seite({ titel, satz, children }: SeiteProps) {
  return (
    <section className={styles.seite}>
      <h1 className={styles.titel}>{titel}</h1>
      <p className={styles.satz}>{satz}</p>
      {children}
    </section>
  );
}
