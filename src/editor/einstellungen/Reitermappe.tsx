/*
 * Holds the id of the open tab and draws the matching component from `EINSTELLUNGSREITER`, handing
 * it the whole `seite`.
 */
import { useState } from 'react';
import { klassen } from '../../ui/klassen.ts';
import { Reiter } from '../../ui/Reiter.tsx';
import styles from './Einstellungen.module.css';
import { EINSTELLUNGSREITER, type Reiterid } from './reiter.ts';
import type { Reiterseite } from './reiterseite.ts';

/** All tabs of the settings, the same in the dialog and on the page. */
export function Reitermappe({ seite, className }: { seite: Reiterseite; className?: string }) {
  const [aktiv, setAktiv] = useState<Reiterid>(EINSTELLUNGSREITER[0].id);
  // The `!` holds because `aktiv` starts as an id of this list and its type admits no other.
  const Inhalt = EINSTELLUNGSREITER.find(({ id }) => id === aktiv)!.Inhalt;
  return (
    <Reiter
      reiter={EINSTELLUNGSREITER}
      aktiv={aktiv}
      setze={setAktiv}
      name="Einstellungen"
      className={klassen(styles.mappe, className)}
    >
      <div className={styles.blatt}>
        <Inhalt {...seite} />
      </div>
    </Reiter>
  );
}
