import { Klappenstand } from '../../ui/Klappe.tsx';
import { PanelKopfzeile } from '../../ui/Panel.tsx';
import { FarbWerkzeuge } from './automatik/FarbWerkzeuge.tsx';
import { FarbWirkung } from './automatik/FarbWirkung.tsx';
import { RauschMinderung } from './automatik/RauschMinderung.tsx';
import styles from './Farbe.module.css';
import { Schrittliste } from './Schrittliste.tsx';

/** Lasts as long as the window: sections stay as they were left. */
const KLAPPEN = new Map<string, boolean>();

/** What is done to a clip as a whole: computed corrections, other clips, noise, and all its steps. */
export function Werkzeugspalte() {
  return (
    <Klappenstand value={KLAPPEN}>
      <PanelKopfzeile titel="Korrektur" />
      <div className={styles.inhalt}>
        <FarbWerkzeuge />
        <FarbWirkung />
        <RauschMinderung />
        <Schrittliste />
      </div>
    </Klappenstand>
  );
}
