import type { CSSProperties } from 'react';
import { VERDECKT } from '../../lib/bild/sichereflaeche.ts';
import styles from './SichereFlaeche.module.css';

const { oben, rechts, unten } = VERDECKT;
const FREI: CSSProperties = { inset: `${100 * oben}% ${100 * rechts}% ${100 * unten}% 0` };

/** What other programs cover of a portrait film with their buttons and words. */
export function SichereFlaeche() {
  return (
    <div className={styles.verdeckt}>
      <div className={styles.frei} style={FREI}>
        Sichere Fläche
      </div>
    </div>
  );
}
