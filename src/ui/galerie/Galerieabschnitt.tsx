/*
 * Gives every section the same shape, a panel with its title in the header row and the content in
 * one styled block, where Reihe groups controls.
 */
import type { ReactNode } from 'react';
import { Panel, PanelKopfzeile } from '../Panel.tsx';
import styles from './Galerieabschnitt.module.css';

/** One panel of the gallery. */
export function Galerieabschnitt({ titel, children }: { titel: string; children: ReactNode }) {
  return (
    <Panel>
      <PanelKopfzeile titel={titel} />
      <div className={styles.inhalt}>{children}</div>
    </Panel>
  );
}

/** Controls side by side. */
export function Reihe({ children }: { children: ReactNode }) {
  return <div className={styles.reihe}>{children}</div>;
}
