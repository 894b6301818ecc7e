/*
 * Draws one sound as a draggable row with a button to hear it, its name, duplicate mark and
 * length, and a button that brings it into the project. The row keeps no state: the parent says
 * whether it is playing and handles the button.
 */
import { Play, Plus, Square } from 'lucide-react';
import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import { dauerText } from '../../../lib/medien/text.ts';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { Doppelmarke } from './Doppelmarke.tsx';
import { dateiZiehen, inDenPool } from './holen.ts';
import styles from './Tonzeile.module.css';

interface TonzeileProps {
  eintrag: Bibliothekseintrag;
  spielt: boolean;
  /**
   * Called for starting and stopping alike; the parent has to tell from the entry which is meant.
   */
  vorhoeren: (eintrag: Bibliothekseintrag) => void;
}

/** A sound of the library: to hear, to bring into the project, to drag onto the timeline. */
export function Tonzeile({ eintrag, spielt, vorhoeren }: TonzeileProps) {
  const { pfad, name, dauer } = eintrag;
  // The path on the list item is what Dateiliste's context menu reads to find this file.
  return (
    <li
      className={styles.zeile}
      data-bibliotheksdatei={pfad}
      draggable
      onDragStart={(zug) => dateiZiehen(zug, eintrag)}
    >
      <IconKnopf
        icon={spielt ? Square : Play}
        groesse="klein"
        gefuellt={spielt}
        tipp={spielt ? 'Anhalten' : 'Vorhören'}
        onClick={() => vorhoeren(eintrag)}
      />
      <span className={styles.name} data-tipp={pfad}>
        {name}
      </span>
      <Doppelmarke eintrag={eintrag} />
      <span className={styles.dauer}>{dauerText(dauer)}</span>
      <IconKnopf
        icon={Plus}
        groesse="klein"
        tipp="In den Medien-Pool dieses Projekts holen"
        onClick={() => inDenPool(eintrag)}
      />
    </li>
  );
}
