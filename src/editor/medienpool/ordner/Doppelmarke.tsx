import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import styles from './Doppelmarke.module.css';

/** Tells that a file looks like another one of the library. */
export function Doppelmarke({ eintrag: { doppeltVon } }: { eintrag: Bibliothekseintrag }) {
  return (
    doppeltVon !== undefined && (
      <span className={styles.marke} data-tipp={`Sieht aus wie: ${doppeltVon}`}>
        doppelt?
      </span>
    )
  );
}
