import { einfuegeText, type Quellauswahl } from '../../lib/medien/quellauswahl.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { auswahlEinfuegen } from './einfuegen.ts';
import styles from './QuellMonitor.module.css';

/** Puts the marked part of the file at the playhead, and says how much that is. */
export function Einfuegeknopf({ medium, auswahl }: { medium: Medium; auswahl: Quellauswahl }) {
  return (
    <Knopf className={styles.einfuegen} onClick={() => auswahlEinfuegen(medium, auswahl)}>
      {einfuegeText(medium, auswahl)}
    </Knopf>
  );
}
