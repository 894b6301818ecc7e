import type { ReactNode } from 'react';
import styles from './Hinweis.module.css';
import { klassen } from './klassen.ts';

interface HinweisProps {
  art?: 'warnung' | 'fehler';
  children: ReactNode;
}

/** A sentence about the settings around it: what they do, what they cost, or what went wrong. */
export function Hinweis({ art, children }: HinweisProps) {
  return (
    <p className={klassen(styles.hinweis, art && styles[art])} role={art === 'fehler' ? 'alert' : undefined}>
      {children}
    </p>
  );
}
