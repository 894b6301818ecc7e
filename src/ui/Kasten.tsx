/*
 * Draws a box with an optional title, whose `art` goes into the markup as `data-art` for styling.
 */
import type { ReactNode } from 'react';
import styles from './Kasten.module.css';
import { klassen } from './klassen.ts';

export type Kastenart = 'info' | 'ok' | 'neu' | 'warnung' | 'fehler';

interface KastenProps {
  titel?: string;
  art?: Kastenart;
  className?: string;
  children?: ReactNode;
}

/** A few sentences that belong together, tinted by what they say. */
export function Kasten({ titel, art = 'info', className, children }: KastenProps) {
  // Only "fehler" gets the alert role, which has screen readers announce it; the other kinds are
  // read in their normal place.
  return (
    <div
      className={klassen(styles.kasten, className)}
      data-art={art}
      role={art === 'fehler' ? 'alert' : undefined}
    >
      {titel && <strong className={styles.titel}>{titel}</strong>}
      {children}
    </div>
  );
}
