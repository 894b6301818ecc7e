import type { ReactNode } from 'react';
import styles from './Velmi.module.css';

interface KastenProps {
  titel?: string;
  art?: 'info' | 'ok' | 'warnung' | 'fehler';
  children: ReactNode;
}

/** A few sentences that belong together, tinted by what they say. */
export function Kasten({ titel, art = 'info', children }: KastenProps) {
  return (
    <div className={styles.kasten} data-art={art} role={art === 'fehler' ? 'alert' : undefined}>
      {titel && <strong className={styles.titel}>{titel}</strong>}
      {children}
    </div>
  );
}
