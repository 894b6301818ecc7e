/*
 * Lets the user name the film and pick its folder. Both values belong to the caller: typing leaves
 * through `setzeName`, the folder button calls `ordnerWaehlen`, and the ending beside the name
 * follows from `wahl` and cannot be typed.
 */
import { Folder } from 'lucide-react';
import { type Exportwahl, endung, vorgabename } from '../../lib/export/wahl.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import styles from './ExportDialog.module.css';

interface ZielProps {
  projekt: Projekt;
  wahl: Exportwahl;
  /** What the user has typed; null as long as the film is called as the project. */
  name: string | null;
  setzeName: (name: string) => void;
  /**
   * An empty one is shown as not chosen yet.
   */
  ordner: string;
  ordnerWaehlen: () => void;
}

/** What the film is called, and where it goes. */
export function Ziel({ projekt, wahl, name, setzeName, ordner, ordnerWaehlen }: ZielProps) {
  // Fills the field just while `name` is null. An emptied field is a string and not null, so the
  // default does not jump back in; it remains as the placeholder.
  const vorgabe = vorgabename(projekt);
  return (
    <div className={styles.ziel}>
      <Feldzeile name="Dateiname" fuer="exportname">
        <Textfeld
          id="exportname"
          wert={name ?? vorgabe}
          setze={setzeName}
          placeholder={vorgabe}
          className={styles.feld}
        />
        <span className={styles.endung}>{endung(wahl)}</span>
      </Feldzeile>
      <Feldzeile name="Speicherort">
        <span className={styles.ordner} data-tipp={ordner}>
          {ordner || 'noch nicht gewählt'}
        </span>
        <Knopf icon={Folder} onClick={ordnerWaehlen}>
          Ordner…
        </Knopf>
      </Feldzeile>
    </div>
  );
}
