import type { ReactNode } from 'react';
import { klassen } from '../../ui/klassen.ts';
import styles from './Hinweis.module.css';

/** A sentence that explains the settings around it, or warns of what they do. */
export function Hinweis({ warnung, children }: { warnung?: boolean; children: ReactNode }) {
  return <p className={klassen(styles.hinweis, warnung && styles.warnung)}>{children}</p>;
}
