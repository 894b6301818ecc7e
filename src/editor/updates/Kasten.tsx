import type { ReactNode } from 'react';
import styles from './Updates.module.css';

interface KastenProps {
  /** What the box means: nothing special, good, new, or bad. */
  art: 'still' | 'gut' | 'neu' | 'schlecht';
  titel?: string;
  children?: ReactNode;
}

/** Says in one box how things stand. */
export const Kasten = ({ art, titel, children }: KastenProps) => (
  <div className={styles.kasten} data-art={art} role={art === 'schlecht' ? 'alert' : 'status'}>
    {titel && <strong>{titel}</strong>}
    {children}
  </div>
);
