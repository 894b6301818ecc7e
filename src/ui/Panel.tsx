import { type ComponentProps, type ReactNode, useId } from 'react';
import { klassen } from './klassen.ts';
import styles from './Panel.module.css';

/** One area of the workplace. */
export function Panel({ className, ...rest }: ComponentProps<'section'>) {
  return <section className={klassen(styles.panel, className)} {...rest} />;
}

/** Head of a panel: its title on the left, its controls on the right. */
export function PanelKopfzeile({ titel, children }: { titel: ReactNode; children?: ReactNode }) {
  const id = useId();
  return (
    <header className={styles.kopf} data-tabhalt role="toolbar" aria-labelledby={id}>
      <h2 id={id} className={styles.titel}>
        {titel}
      </h2>
      <span className={styles.luecke} />
      {children}
    </header>
  );
}
